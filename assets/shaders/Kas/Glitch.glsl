//! use Model GLITCH
