//! use Model
