#pragma once
// The offices in which heroes sit, what they give, and the requests that change them.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "heroes/core/posts/HeroOfficer.h"

class HeroSystem;

class HeroOfficerEffectProvider : public KelSystemController<HeroSystem>, public IOfficerEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;
    static constexpr size_t MaxSeats = 4;

    void ParsePushInit(const SFSObject& data);
    Ptr<HeroOfficer> GetOfficer(EnumOfficer officer) const;  // none for IDLE
    bool IsShow(EnumOfficer officer) const { return mShownOffices.contains(officer); }
    RefList<HeroOfficer> GetDisplayHeroOfficers() const;  // those that are open, and the next to open

    EffectValue GetEffectValue(OfficeEffect effect, const AbsBuffParam* param) override;

    // `officeList` has everyone who is to sit there; they leave other offices.
    void DoUpdateHeroOfficer(EnumOfficer officer, HeroCards officeList, Callback<bool> onResponse);
    void DoUpgradeHeroOfficer(EnumOfficer officer, Callback<bool> onResponse);

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    void LoadConfig(const std::string& combinations);
    void OnAppointed(EnumOfficer officer, const HeroCards& officeList);

    OrderedMap<EnumOfficer, Ref<HeroOfficer>> mOffices;
    std::set<EnumOfficer> mShownOffices;
    uint64_t mSumFrame = 0;  // the last sum is kept for its frame
    OfficeEffect mSummedEffect{};
    float mLastSum = 0;
};
