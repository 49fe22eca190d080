/*
 * Keeps the state of a training gift: a free reward, effects that he has to activate, and packs to
 * buy. Parse fills it from the server's data, the replies to the two commands clear the flag of
 * what was taken, and UpdateTrainGiftObserver tells the listeners. The effects reach the game
 * through the buff computation, which asks GetEffectValue, and they count only after activation
 * and until the gift ends. A table says where each effect is of use, so that a button can lead
 * there.
 */
#include "progression/purchases/TrainGiftDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/shop/ApproachOfAchieving.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/core/UIManager.h"

namespace {

// Where an effect is of use.
enum class Place { Goto, Barracks, Heroes, Recruiting };
// One destination and the effects that lead to it. The row matters for Goto alone; the other
// places ignore it.
struct UseOfBuff {
    Place place;
    int32_t row;                                      // of Goto; our table lacks some, which then lead nowhere
    enum { Stay, MainUiAfter, MainUiBefore } mainUi;  // the windows close before a page opens, or after a jump
    std::vector<GameEffect> effects;
};

const std::vector<UseOfBuff>& UsesOfBuffs() {
    using enum GameEffect;
    // Built at the first call and kept until the program ends, so the pointers that UseOf returns
    // stay valid.
    static const std::vector<UseOfBuff> uses{
        {Place::Goto, 16, UseOfBuff::Stay, {MARCH_SPEED_FIELD_MONSTER, COLLECT_SPEED}},
        {Place::Barracks, 0, UseOfBuff::MainUiAfter, {FORCE_PRODUCT_SPEED_EFFECT, VIP_SOLDIER_FEE}},
        {Place::Goto, 17, UseOfBuff::MainUiAfter, {FORT_PRODUCT_SPEED_EFFECT, VIP_FORT_FEE}},
        {Place::Goto, 15, UseOfBuff::MainUiAfter, {BUILDING_SPD, BUILDING_REDUCE_COST}},
        {Place::Goto,
         14,
         UseOfBuff::MainUiAfter,
         {SCIENCE_RESEARCH, VIP_RESEARCH_FEE, SCIENCE_NEED_POINT_BUILDING, SCIENCE_NEED_POINT_FIGHT}},
        {Place::Goto, 10, UseOfBuff::MainUiBefore, {RTS_CHALLENGE}},
        {Place::Heroes,
         0,
         UseOfBuff::MainUiBefore,
         {HERO_EXP_ADD, HERO_EVOLVE_RES_MINUS, RANK_EXP_ADD, HERO_RANK_CHIP_REDUCE,
          OFFICER_GLORY_MATERIAL_EXP_IMPROVE}},
        {Place::Recruiting,
         0,
         UseOfBuff::MainUiBefore,
         {NEW_WORLD_HERO_LOTTERY_PART_NUM, STAR_HERO_LOTTERY_PART_NUM, CONFIDENTIAL_HERO_LOTTERY_PART_NUM,
          LINKAGE_LOTTERY_PART_NUM}},
    };
    return uses;
}

void GoTo(const UseOfBuff& use) {
    switch (use.place) {
        case Place::Goto: return Systems().Item()->GetApproachOfAchievingController().GotoJump(use.row, /*type2=*/-1);
        case Place::Barracks: return BuildJumper(EnumBuildingType::BARRACK2, EnumQuestType2::TRAIN).Goto();
        case Place::Heroes: return Systems().Hero()->ShowHeroView();
        case Place::Recruiting: return Systems().Hero()->ShowHeroRecruitView();
    }
}

const UseOfBuff* UseOf(GameEffect effect) {
    // The first row that lists the effect wins, so an effect belongs in one row. Null means that
    // it leads nowhere.
    for (const UseOfBuff& use : UsesOfBuffs())
        if (std::ranges::find(use.effects, effect) != use.effects.end()) return &use;
    return nullptr;
}

}  // namespace

void TrainGiftEffectInfo::ParseFrom(const SFSObject& data) {
    constexpr int32_t hundredPercent = 99999;  // how the server writes 100%
    data.Read("id", EffectID).Read("v", EffectValue).Read("lt", EffectLeftTimes);
    // The raw 99999 would otherwise be shown and applied as it is. Other values are percentages
    // already: 25 stays 25.
    if (EffectValue == hundredPercent) EffectValue = 100;
}

// ---- from the server ----

void TrainGiftDataProvider::OnLoaded() {
    // The registration is tied to this system's disposables and ends with them, so no effects are
    // asked of it after it is gone.
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::TrainGiftEffect, {this}).AddTo(Disposables());
}

void TrainGiftDataProvider::OnUnloaded() { UpdateTrainGiftObserver.Dispose(); }

void TrainGiftDataProvider::Parse(const SFSObject& data) {
    const SFSObject gift = data.GetSFSObject("train_gift");
    // Data without a gift leaves the present one as it was; it doesn't end it.
    if (!gift) return;
    // From milliseconds to seconds, the unit of CanShowTrainGift. An end of 5999 becomes 5, and
    // the gift is over as soon as second 5 begins.
    GiftEndTime = gift.EnsureGetLong("et") / 1000;
    ListItemRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("fr"));  // beside the gift, not in it
    // A reward counts as waiting only if there is something in it, or he would be offered an empty
    // one.
    ItemRewardStatus = gift.EnsureGetBool("rb") && !ListItemRewards.empty();
    DictTrainGiftEffects.Clear();
    for (const SFSObject& effect : gift.GetSFSArray("ef").Objects())
        DictTrainGiftEffects[GameEffect{effect.EnsureGetInt("id")}].ParseFrom(effect);
    // True means that the effects still wait for activation. ActiveEffect gives nothing while it
    // is set.
    BuffRewardStatus = gift.EnsureGetBool("bb") && !DictTrainGiftEffects.IsEmpty();
    ReadPacks(gift.GetSFSArray("ex"));
}

void TrainGiftDataProvider::ReadPacks(const SFSArray& packs) {
    // The former packs move aside instead of being dropped. An order may be delivered after the
    // gift has changed, and its pack must still be found by its id.
    for (const auto& [id, pack] : std::exchange(DictExchangeGift, {})) mEarlierPacks.Set(id, pack);
    for (const SFSObject& data : packs.Objects()) {
        const Ref<GoldExchangeItem> pack = Make<GoldExchangeItem>(data);
        if (pack->Id.empty())
            CriticalEvent::TraceException("Err! not found Id in:" + data.ToJson(), std::runtime_error("IapDataError"));
        else
            DictExchangeGift.Set(pack->Id, pack);
    }
}

void TrainGiftDataProvider::OnReceivePushTrainGift(const SFSObject& data) {
    Parse(data);
    // The listeners are told even if the data held no gift and Parse changed nothing.
    UpdateTrainGiftObserver.OnNext();
}

bool TrainGiftDataProvider::CanShowTrainGift() const { return TimeHelper::GetWorldTimestampInSec() < GiftEndTime; }

Ref<GoldExchangeItem> TrainGiftDataProvider::GetGoldExchangeItem(const std::string& id) const {
    // A pack of the present gift goes before an earlier one of the same id.
    return DictExchangeGift.Get(id, mEarlierPacks.Get(id));
}

// ---- its effects ----

const TrainGiftEffectInfo* TrainGiftDataProvider::ActiveEffect(GameEffect effect) const {
    // Both the waiting activation and the end of the gift switch its effects off, without touching
    // the stored data.
    if (BuffRewardStatus || !CanShowTrainGift()) return nullptr;
    return DictTrainGiftEffects.Find(effect);
}

EffectValue TrainGiftDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    const TrainGiftEffectInfo* info = ActiveEffect(effect);
    // Times left are a positive count or -1 for unlimited. At 0 the effect is used up and an empty
    // value is returned, just as for an unknown effect.
    const bool isUsable = info && info->EffectValue > 0 && (info->EffectLeftTimes > 0 || info->EffectLeftTimes == -1);
    return isUsable ? EffectValue(static_cast<double>(info->EffectValue)) : EffectValue();
}

int32_t TrainGiftDataProvider::GetTrainGiftEffectLeftTime(GameEffect effect) const {
    const TrainGiftEffectInfo* info = ActiveEffect(effect);
    return info ? info->EffectLeftTimes : 0;
}

// -1 means unlimited, and is never reduced.
void TrainGiftDataProvider::ReduceTrainGiftLeftTimes(GameEffect effect) {
    // The check also makes sure that the entry exists, as operator[] would otherwise add an empty
    // one. From 1 it goes to 0, which ends the effect.
    if (GetTrainGiftEffectLeftTime(effect) > 0) --DictTrainGiftEffects[effect].EffectLeftTimes;
}

std::string TrainGiftDataProvider::GetTrainGiftEffectDesc(GameEffect effect, bool showLeftTimes, bool wrap) const {
    // Reads the stored effects directly and not through ActiveEffect, so that they can be
    // described before he activates them.
    const TrainGiftEffectInfo* info = DictTrainGiftEffects.Find(effect);
    if (!info) return "";
    const std::string desc = GameEffects().GetGameEffectDesc(effect, std::to_string(info->EffectValue));
    // A negative count is the unlimited one, for which there is no number to show.
    if (!showLeftTimes || info->EffectLeftTimes < 0) return desc;
    return desc + (wrap ? "\n" : "") + Lang::GetString(Lang::LeftOver, info->EffectLeftTimes);
}

// ---- actions ----

void TrainGiftDataProvider::SendTrainGiftGetItemRewardCommand() {
    // The flag falls with the reply and not with the press. It falls also if the reply lists no
    // rewards, since the server has then settled the matter.
    const auto onReply = [this](const SFSObject& reply) {
        if (const SFSValue rewards = reply.GetData("rewards"))
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards.Elements(),
                                                                         EnumRewardAlertType::FlyAnimation);
        ItemRewardStatus = false;
        UpdateTrainGiftObserver.OnNext();
    };
    Command("train.gift.free.reward").Waiting().Send({this, onReply});
}

void TrainGiftDataProvider::SendTrainGiftGetBuffRewardCommand() {
    const auto onReply = [this] {
        // From here on ActiveEffect finds the effects, so the listeners told next already see the
        // new values.
        BuffRewardStatus = false;
        UpdateTrainGiftObserver.OnNext();
    };
    Command("train.gift.active.buff").Waiting().Send({this, onReply});
}

void TrainGiftDataProvider::JumpToUseBuff() {
    if (DictTrainGiftEffects.IsEmpty()) return;
    // The gift's first effect decides where to go, even if others would lead elsewhere.
    const UseOfBuff* use = UseOf(DictTrainGiftEffects.begin()->first);
    if (!use) return;
    // Checked before the windows close, so a player without recruiting stays where he is.
    if (use->place == Place::Recruiting &&
        !Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::YXZM, /*showTips=*/false))
        return;
    // A page opened as a window would be closed again by a later return to the main screen, so
    // that comes first here. Jumps on the main screen have it afterwards.
    if (use->mainUi == UseOfBuff::MainUiBefore) UIManager::BackToUIMain();
    GoTo(*use);
    if (use->mainUi == UseOfBuff::MainUiAfter) UIManager::BackToUIMain();
}
