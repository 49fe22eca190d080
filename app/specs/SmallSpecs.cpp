/*
 * Turns plain numbers and names into what the player sees: clock texts, labels, sprites and
 * colours. The functions are independent of each other and keep no state.
 */
#include "app/specs/SmallSpecs.h"

#include <cstdlib>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"

std::string TimeSpec::SecondsToTimeString(int32_t secs) {
    // 176461 is two days and a rest of 3661 seconds, thus "2d 01:01:01". The rest loses its sign,
    // so the clock never shows a minus.
    const int64_t days = secs / secsInOneDay, rest = std::llabs(static_cast<int64_t>(secs) % secsInOneDay);
    const std::string time = Format("{0:00}:{1:00}:{2:00}", rest / 3600, rest / 60 % 60, rest % 60);
    return secs < secsInOneDay ? time : Format("{0}d {1}", days, time);
}

std::string ServerSpec::Label(int32_t serverId) { return Format("VRX-S{0}", serverId); }

Ref<Sprite> FlagSpec::GetBannerSprite(const std::string& bannerName) {
    return SpriteCollectionManager::GetSprite(bannerName.empty() ? "UN" : bannerName);
}

void RomanIconSpec::getRomanSprite(int32_t num, Ptr<Image> image, bool super) {
    image->SetSprite(SpriteCollectionManager::GetSprite("Roman_" + std::to_string(num) + (super ? "_s" : "")));
    // Has to follow SetSprite, since the size is that of the new sprite.
    image->SetNativeSize();
    image->GetNode()->SetLocalScale({1, 1, 1});  // for callers that have scaled it; so far, none does
}

void GiftLevelSpec::Paint(Ptr<Image> ground, int32_t level) {
    constexpr uint32_t colors[] = {0x3b3f5dff, 0x6f343aff, 0xa87921ff};
    // Levels count from 1 but the array from 0.
    if (level >= 1 && level <= std::ssize(colors)) ground->SetColor(Color::FromHex(colors[level - 1]));
}
