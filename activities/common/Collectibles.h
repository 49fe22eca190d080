#pragma once
// What the events' collections are made of: heroes, planes, looks of the Command Centre and robots.

#include <string>

#include "engine/core/Enum.h"

NAMED_ENUM(EnumActivityLinkCollectionType, Hero = 0, AirPlane = 1, Skin = 2, Robot = 3)

// Closes all windows and goes to where he can get it. If that is still locked, he is told so.
void GoToSourceOf(EnumActivityLinkCollectionType type, const std::string& id);
std::string NameOfCollectible(EnumActivityLinkCollectionType type, const std::string& id);
std::string PictureOfCollectible(EnumActivityLinkCollectionType type, const std::string& id);
