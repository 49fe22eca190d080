#pragma once
// The lord's talents: LordTalents(). It keeps the trees, and says what the learned ones grant.

#include <unordered_map>

#include "app/KelBaseSystem.h"
#include "config/types/ItemIds.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "player/profession/talents/LordTalentTree.h"

class PlayerSystem;

class LordTalentEffectProvider : public KelSystemController<PlayerSystem>, public ISystemEffectProviderInterface {
public:
    explicit LordTalentEffectProvider(PlayerSystem& system);
    void ParseFrom(const SFSObject& talents);

    class LordTalentHandler& LordTalentHandler;
    int32_t LordTalentBigFreeCityLevel = 0;              // below it another big talent costs nothing
    std::unordered_map<GameEffect, float> EffectValues;  // the sums of all learned talents

    Ptr<LordTalentTree> GetTalentTree(EnumLordTalentType type) const;
    void AddTalent(const Ref<Talent>& talent) { mTalents[talent->Id] = talent; }
    Ptr<Talent> GetTalent(int32_t id) const { return mTalents.Get(id); }
    bool CanShowLordTalentRedTip() const;
    bool IsSmallTalentEmpty() const;  // there is nothing to reset
    void ResetSmallTalent();          // only here: the server has done it
    void RefreshEffectValue();

    std::string Name() const override { return "勋章天赋"; }  // medal talents
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

protected:
    void OnLoaded() override;

private:
    RefList<LordTalentTree> mTalentTrees;
    OrderedMap<int32_t, Ref<Talent>> mTalents;
};

// Its requests. Callbacks are told whether it went well, after the talents have changed.
class LordTalentHandler : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t ITEM_RESET_LORD_SMALL_TALENT = ItemIds::TalentReset,
                             ITEM_RESET_LORD_SMALL_TALENT_COUNT = 1;

    void DoResetAllSmallTalent(Callback<bool> onReset);
    void DoUpgradeSmallTalent(const Ref<SmallTalent>& talent, bool isUp2Top, Callback<bool> onUpgrade);
    void DoChooseBigTalent(const Ref<BigTalent>& talent, Callback<bool> onChoose);

private:
    void OnBigTalentChosen(const SFSObject& reply, int32_t usedItemId);
};
