#pragma once
// "King's Blessing": he draws one of several effects, again if he likes, and activates it. It then changes every value
// that it affects until its time has passed.

#include "activities/framework/GameActivity.h"
#include "effects/EffectProviders.h"

namespace KingBlessing {

struct Blessing {
    GameEffect Effect{};
    float Value = 0;

    bool operator==(const Blessing&) const = default;
};

enum class BlessingStatus : int32_t { None = 0, Drawn = 1, InForce = 2 };

struct KingBlessingModel {
    int32_t ActivationTotalNum = 0, ActivationCurNum = 0;  // blessings that he may have, and has had
    BlessingStatus ActivationStatus = BlessingStatus::None;
    int32_t ActivationTime = 0;  // minutes that a blessing holds, for the event's rules
    int32_t CostGold = 0;        // of the next draw; below 1 it is free
    std::string EffectConfigID;
    Blessing Drawn;
    int32_t EffectLv = 0;            // how good it is, from 1 to 5
    int64_t EffectEndTime = 0;       // world seconds; 0 until he activates it
    std::vector<Blessing> Drawable;  // what a draw may bring

    void ParseFrom(const SFSObject& data);
    bool IsFree() const { return CostGold < 1; }
    bool IsUsedUp() const { return ActivationCurNum >= ActivationTotalNum; }
};

class KingBlessingActivity : public GameActivity<DefaultSkinActivityInfo>, public ISystemEffectProviderInterface {
public:
    using GameActivity::GameActivity;

    KingBlessingModel Model;

    // Each updates the model before it calls back.
    void SendGetKingBlessingInfoCommand(Callback<> onDone);
    void SendKingBlessingLotteryCommand(Callback<> onDone);
    void SendKingBlessingActivateCommand(Callback<> onDone);

    std::string Name() const override { return "KingBlessing"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

    void OnCreate() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { OnParseActivityInfoData(element); }
    std::string GetTipStr() override;

private:
    Callback<SFSObject> ParseThen(Callback<> then);
};

}  // namespace KingBlessing
