#pragma once
// The one place for a few rules of how things are shown.

#include <cstdint>
#include <string>

#include "engine/core/Ref.h"

class Image;
class Sprite;

namespace TimeSpec {
constexpr int32_t secsInOneDay = 86400;
// TimeHelper::GetFullTimeStringBySeconds writes whole days as "1d"; TimeHelper.h says when to use which.
std::string SecondsToTimeString(int32_t secs);  // 23:59:59, 1d 00:00:00; 00:00:05 also for -5
}  // namespace TimeSpec

namespace ServerSpec {
std::string Label(int32_t serverId);  // VRX-S12
}

namespace FlagSpec {
Ref<Sprite> GetBannerSprite(const std::string& bannerName);  // a country's flag; "UN" if there is none
}

namespace RomanIconSpec {
// Shows a troop's level in the image. With `super` it is that of special troops.
void getRomanSprite(int32_t num, Ptr<Image> image, bool super);
}  // namespace RomanIconSpec

namespace GiftLevelSpec {
void Paint(Ptr<Image> ground, int32_t level);  // one of three colours; another level changes nothing
}

namespace PlayerHeadSpec {
constexpr const char* CommonHead = "g044";  // the portrait of players without a picture
constexpr int32_t HeroHeads = 1'000'000;    // from here on, a picture's version is this plus a hero's id
constexpr bool HasCustomizedPicture(int32_t picVer) { return picVer > 0 && picVer < HeroHeads; }  // he uploaded it
}  // namespace PlayerHeadSpec
