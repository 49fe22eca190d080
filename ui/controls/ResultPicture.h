#pragma once
// The sign of a won or lost battle, for a UIHotImage. Its word is in the player's language if there is such a picture,
// or else in English.

#include <string>

std::string ResultPicture(bool won);
