#pragma once
// While one of these exists, wrong values don't end the reading of a server object: a value of another type is logged
// and counts as missing, and a missing object is read like an empty one. It is for the data of a login, where a single
// wrong value must not cost a system everything behind it.

class SFSTolerance {
public:
    SFSTolerance();
    ~SFSTolerance();
    SFSTolerance(const SFSTolerance&) = delete;
    SFSTolerance& operator=(const SFSTolerance&) = delete;
};
