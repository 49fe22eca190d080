/*
 * Holds the player's talents and what they grant. ParseFrom builds the trees from the config once
 * and then puts the server's levels and activations on them; the requests below change the same
 * talents when their replies come. EffectValues is derived from the active talents and is what
 * GetEffectValue answers from, so a change to a talent takes effect there after
 * RefreshEffectValue. The reply handlers here therefore refresh first and call the caller's
 * callback last.
 */
#include "player/profession/talents/LordTalentEffectProvider.h"

#include <map>

#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "config/general/LordTables.h"
#include "effects/BuffComputationSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

LordTalentEffectProvider& LordTalents() { return Systems().Player()->LordTalentEffectProvider; }

// The member has the same name as its type, so the word class is needed to name the type in the
// template argument.
LordTalentEffectProvider::LordTalentEffectProvider(PlayerSystem& system)
    : KelSystemController(system), LordTalentHandler(*AddController<class LordTalentHandler>(&system)) {}

void LordTalentEffectProvider::OnLoaded() {
    // Registers this object as the source of talent effects, which is how GetEffectValue comes to
    // be called; the registration ends with the Disposables.
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::LordTalentEffect, this).AddTo(Disposables());
}

void LordTalentEffectProvider::ParseFrom(const SFSObject& talents) {
    // Built at the first parse only. Later ones update the same talents, so references held by an
    // open window stay good.
    if (mTalentTrees.empty())
        for (const Lord_TalentConfigLine& row : Lord_TalentConfig::DataList())
            mTalentTrees.push_back(Make<LordTalentTree>(row, *this));
    const auto idOf = [](const SFSObject& record) { return record.EnsureGetUtfStringAsInt("item_id", 0); };
    talents.Take("fl", LordTalentBigFreeCityLevel);
    std::map<int32_t, int32_t> levels;  // without those that he has reset
    for (const SFSObject& record : talents.GetSFSArray("ta").Objects())
        levels[idOf(record)] = record.EnsureGetInt("lv");
    // A talent missing from the record gets 0 from the map, which is how a reset arrives: if just
    // one talent is listed at level 3, all other small ones drop to 0.
    for (const auto& [id, talent] : mTalents)
        if (const auto small = Cast<SmallTalent>(talent)) small->SetLevel(levels[id]);
    // The cast skips records whose id is unknown or belongs to a small talent.
    for (const SFSObject& record : talents.GetSFSArray("bta").Objects())
        if (const auto talent = Cast<BigTalent>(GetTalent(idOf(record)))) talent->SetActivied(true);
    RefreshEffectValue();
}

// Returns null for a type that has no tree, so the result has to be checked.
Ptr<LordTalentTree> LordTalentEffectProvider::GetTalentTree(EnumLordTalentType type) const {
    const auto found = std::ranges::find(mTalentTrees, type, &LordTalentTree::Type);
    return found == mTalentTrees.end() ? nullptr : Ptr<LordTalentTree>(*found);
}

bool LordTalentEffectProvider::CanShowLordTalentRedTip() const {
    return std::ranges::any_of(mTalentTrees, [](const auto& tree) {
        return std::ranges::any_of(tree->TalentList,
                                   [](const auto& medal) { return medal->CanShowLordTalentRedTip(); });
    });
}

// Only big talents cost an item.
bool LordTalentEffectProvider::IsSmallTalentEmpty() const {
    // With no talents loaded yet this is true as well, since there is nothing that could be
    // active.
    return std::ranges::none_of(mTalents, [](const auto& entry) {
        return entry.second->IsActivied() && entry.second->CostType != EnumUpTalentCostType::NormalItem;
    });
}

// Big talents fail the cast and keep their state; the sums are then made anew, so their effects
// remain.
void LordTalentEffectProvider::ResetSmallTalent() {
    for (const auto& [id, talent] : mTalents)
        if (const auto small = Cast<SmallTalent>(talent)) small->SetLevel(0);
    RefreshEffectValue();
}

// ---- what they grant ----

void LordTalentEffectProvider::RefreshEffectValue() {
    // Emptied and summed from scratch, so that a talent no longer active leaves nothing behind.
    EffectValues.clear();
    for (const auto& [id, talent] : mTalents) {
        if (!talent->IsActivied()) continue;
        // A new entry starts at 0. Two active talents with the same effect and values 5 and 3 give
        // 8, but for CRUSADE_CONTROL they give 5.
        float& sum = EffectValues[talent->GameEffectId];
        const float value = static_cast<float>(talent->GameEffectValue);
        // The level of the monsters that tasks lead him to: the highest counts. Only live tables may have it.
        sum = talent->GameEffectId == GameEffect::CRUSADE_CONTROL ? std::max(sum, value) : sum + value;
    }
}

EffectValue LordTalentEffectProvider::GetEffectValue(GameEffect effect, const AbsBuffParam* param) {
    // An effect that no active talent grants yields a default EffectValue; find is used so that
    // asking adds no entry.
    const auto found = EffectValues.find(effect);
    return found == EffectValues.end() ? EffectValue() : EffectValue(found->second);
}

// ---- requests ----

void LordTalentHandler::DoResetAllSmallTalent(Callback<bool> onReset) {
    const auto onReply = [onReset](const SFSObject& reply) {
        Resources().UpdateLordPoint(reply);
        LordTalents().ResetSmallTalent();
        // Without an id in the reply this is 0, which stands for no item used. A count from the
        // server is taken as it is; if there is just an id, one piece is removed here.
        const int32_t usedItemId = reply.EnsureGetUtfStringAsInt("item_id", 0);
        if (reply.ContainsKey("item_count"))
            Bag().UpdateItemCount(usedItemId, reply.EnsureGetInt("item_count"));
        else if (usedItemId != 0)
            Bag().ConsumeOneItem(usedItemId);
        onReset(true);
    };
    // A failure changes neither talents nor points; he gets the reason in an alert, and the caller
    // gets false.
    const auto onError = [onReset](const std::string& code) {
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code));
        onReset(false);
    };
    Command("reset.all.small.talent").Waiting().OnError(onError).Send({this, onReply});
}

void LordTalentHandler::DoUpgradeSmallTalent(const Ref<SmallTalent>& talent, bool isUp2Top, Callback<bool> onUpgrade) {
    const auto onReply = [talent, onUpgrade](const SFSObject& reply) {
        // The points come first, so that a window redrawn by the new level already reads what is
        // left of them.
        Resources().UpdateLordPoint(reply);
        // The level is taken from the reply, not counted up, because one request with isUp2Top may
        // raise it by several.
        if (reply.ContainsKey("lv")) talent->SetLevel(reply.EnsureGetInt("lv"));
        LordTalents().RefreshEffectValue();
        onUpgrade(true);
    };
    Command("upgrade.small.talent")
        .PutUtfString("item_id", std::to_string(talent->Id))
        .PutBool("if_full", isUp2Top)
        .Waiting()
        .OnError(ToastErrorThen(onUpgrade))
        .Send({this, onReply});
}

void LordTalentHandler::DoChooseBigTalent(const Ref<BigTalent>& talent, Callback<bool> onChoose) {
    // Settled before sending, because the medal may answer differently once the talent is active.
    // 0 means that nothing is to be paid.
    const int32_t usedItemId = talent->ParentTalentMedal.CanFreeChooseBigTalent() ? 0 : talent->CostValue;
    const auto onReply = [this, usedItemId, onChoose](const SFSObject& reply) {
        OnBigTalentChosen(reply, usedItemId);
        onChoose(true);
    };
    Command("choose.big.talent")
        .PutUtfString("item_id", std::to_string(talent->Id))
        .Waiting()
        .OnError(ToastErrorThen(onChoose))
        .Send({this, onReply});
}

void LordTalentHandler::OnBigTalentChosen(const SFSObject& reply, int32_t usedItemId) {
    // The item is taken from the bag only when the reply names a talent, so an answer without one
    // costs nothing here. The talent activated is the one the server names, not the one asked for.
    if (reply.ContainsKey("item_id")) {
        if (usedItemId != 0) Bag().ConsumeOneItem(usedItemId);
        if (const auto chosen = Cast<BigTalent>(LordTalents().GetTalent(reply.EnsureGetUtfStringAsInt("item_id", 0))))
            chosen->SetActivied(true);
    }
    LordTalents().RefreshEffectValue();
}
