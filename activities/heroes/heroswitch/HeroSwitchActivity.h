#pragma once
// "Growth Exchange": two heroes of the same quality swap a part of their level, stars and rank.

#include "activities/common/stores/SwitchPlaces.h"
#include "heroes/core/HeroDefines.h"

namespace HeroSwitch {

// What a hero has, or would have after a switch.
struct Growth {
    int32_t Level = 1, Stars = 1, RankLevel = 0;

    static Growth Of(const HeroCardInfo& hero);
    Growth TakenOver(double rate) const;  // `rate` per cent: stars rounded down, but at least 1; the others up
};

class HeroSwitchActivity : public SwitchActivity {
public:
    using SwitchActivity::SwitchActivity;

    void SendGetInfoCommand() override;
    // `isPerfect`: the dearer offer, which swaps all.
    void SendSwitchCommand(bool isPerfect, const HeroCardInfo& first, const HeroCardInfo& second);

    // `other`: the hero in the other place, if chosen. Both need the same quality and maximum of stars.
    bool MayTakePart(const HeroCardInfo& hero, Ptr<HeroCardInfo> other) const;
    static bool CanSwap(const HeroCardInfo& first, const HeroCardInfo& second);

    bool CanShow() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;

private:
    void OnSwitched(const SFSObject& reply);

    std::vector<std::string> mExcludedHeroIds;  // of kinds, not of single heroes
};

}  // namespace HeroSwitch
