#pragma once
// "Elf Gifts": elves leave gifts on the map, anew after a while. Its page says when, leads to one, and ranks those who
// strike them.

#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace ElfGift {

class ElfGiftActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    int64_t RefreshTime = 0;    // world seconds: the next gifts
    int32_t Rd = 0, Score = 0;  // Rd: gifts that he has opened
    Subject<> Opened;

    void SendOpenViewCMD();
    void SendJumpCMD();  // to a gift, whose pop-up opens

    bool IsDressed() const { return Info.Skin == Info.HasSkin && !Info.Festival.empty(); }
    // The festival's text, if the event has one; or only while its skin is worn.
    static std::string FestiveText(const std::string& key);
    static std::string DressedText(const std::string& key);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
};

}  // namespace ElfGift
