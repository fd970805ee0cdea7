"""The Four-Second Passenger: inside car 1. It is built like Marit's car 2 (car_cabin.py), but has the colours of the
picture parts/car-places.svg. Car 2 stands opposite, with its lamps lit."""
import car_cabin as car

car.WALL, car.ROOF, car.PLATE = ("#3B2647", "#6B4370", "#9C7291"), ("#2A1A38", "#33203F", "#432B52"), ("#2E1D3F", "#4A2F55", "#6B4370")
car.CUSHION, car.SEAT = ("#1D4F48", "#2F7A68", "#5BA08C"), ("#14312F", "#1D4F48", "#2F7A68")
car.OPPOSITE = {"side": "#1D4F48", "wall": "#2F7A68", "line": "#F8F0DA", "inside": "#FFC65A", "seats": "#D67449"}
car.THINGS = {}
room = car.room
