#pragma once
// The direction in which texts of the player's language run: where a paragraph begins, and where letters without a
// direction of their own belong.

namespace TextDirection {

bool IsRightToLeft();
void SetRightToLeft(bool rightToLeft);

}  // namespace TextDirection
