#pragma once
// A soldier seen from above fires: he is thrown back a little, and the fire is seen for that moment.

#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

class Node;

// `place`: where he stands. A shot may come before the last one has ended.
void PlayShot(const Ref<Node>& soldier, Vector2 place, const Ref<Node>& fire);
