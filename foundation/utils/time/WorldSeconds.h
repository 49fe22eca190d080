#pragma once
// For all that shows how long something still takes: it changes when a second of the world time begins, and so at the
// same moment as every CountdownLabel.

#include "engine/core/Disposable.h"

Disposable EachWorldSecond(Callback<> call);
