#pragma once
// While one of these lives, no wrong value ends the reading of a server object: what has another type than is asked for
// counts as missing, which the log says, and a missing object is read like an empty one. It is for what a player is told
// at his login, where one such value must not cost all that the same system reads behind it.

class SFSTolerance {
public:
    SFSTolerance();
    ~SFSTolerance();
    SFSTolerance(const SFSTolerance&) = delete;
    SFSTolerance& operator=(const SFSTolerance&) = delete;
};
