#pragma once
// "Elf Gifts": from time to time, elves leave gifts on the map. The page shows when, leads to one, and has the ranking.

#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace ElfGift {

class ElfGiftActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    int64_t RefreshTime = 0;    // world seconds: when the next gifts come
    int32_t Rd = 0, Score = 0;  // Rd: gifts that he has opened
    Subject<> Opened;           // the reply to SendOpenViewCMD has come

    void SendOpenViewCMD();  // opens nothing: requests the above
    void SendJumpCMD();      // jumps to a gift and opens its pop-up

    bool IsDressed() const { return Info.Skin == SkinActivityInfoV2::HasSkin && !Info.Festival.empty(); }
    // FestiveText: the festival's version, if the event has one. DressedText: only while its skin is used, too.
    static std::string FestiveText(const std::string& key);
    static std::string DressedText(const std::string& key);
};

}  // namespace ElfGift
