//! use Model NIGHT
