/*
 * Holds the price block and the queue bar for troop orders. For a price, Begin clears the sums,
 * the resource and scroll lines then add what is missing to mLack and mGoldForMissing, and
 * ShowTime comes last because the instant price includes that gold. BuyLackThen offers the same
 * lack in a dialog before it lets the order go. The queue bar is separate: Follow ties it to one
 * queue, whose remaining time drives ShowLeft.
 */
#include "city/troops/views/TroopOrderParts.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemModel.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueModel.h"
#include "city/resources/ResourceModel.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/cells/SlideBars.h"

namespace {

// Green: effects have made it cheaper.
EnumTextStyleColorOverride ColorOfPrice(int64_t needed, int64_t held, int64_t beforeEffects) {
    // A lack outranks a discount: 80 needed, down from 100, is a warning with 50 held and green
    // with 90.
    if (held < needed) return EnumTextStyleColorOverride::Warning;
    return needed < beforeEffects ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None;
}

}  // namespace

float AttackGuardEffect(SkillAddType skill) {
    const auto& guards = Panels::Effects().HeroProvider;
    // Without a HeroProvider the effect counts as 0.
    return guards ? guards->GetEffectValue(EnumHeroGuradArea::AREA_ATTACK, skill, nullptr).FloatValue() : 0;
}

int32_t SecondsForAll(int32_t count, int32_t secondsEach) {
    // Multiplies in 64 bits and stops at INT32_MAX: 100,000 times 30,000 seconds would not fit.
    return static_cast<int32_t>(std::min<int64_t>(int64_t{count} * secondsEach, INT32_MAX));
}

// ---- the price ----

void TroopCostBlock::OnBind(Binder& node) {
    auto bind = [&](const std::string& name, Line& line) {
        node("NodeRes/" + name, line.node);
        node("NodeRes/" + name + "/Icon", line.icon);
        node("NodeRes/" + name + "/Amount", line.amount);
    };
    // In the order of EnumWorldResourceType's values, because ShowResource uses the value as the
    // index.
    const char* names[] = {"m_woodNode", "m_stoneNode", "m_ironNode", "m_foodNode"};
    for (size_t i = 0; i < mResources.size(); ++i) bind(names[i], mResources[i]);
    bind("m_itemNode", mScrollsOrItem);
    node("SliderControl", SliderControl);
    node("Btns/m_immediateBtn", InstantButton);
    node("Btns/m_trainBtn", TimedButton);
}

void TroopCostBlock::Begin() {
    mLack.Clear();
    mGoldForMissing = 0;
    mScrollsOrItem.node->SetActive(false);
}

void TroopCostBlock::ShowLine(const Line& line, const std::string& icon, int64_t needed, int64_t held,
                              int64_t beforeEffects) {
    line.node->SetActive(true);
    line.icon->SetHotImageId(icon);
    line.amount->SetText(ResourcePresentSpec::GetFormattedResourceString(double(needed)));
    line.amount->SetColorOverride(ColorOfPrice(needed, held, beforeEffects));
}

void TroopCostBlock::NoteLack(EnumWorldResourceType resource, int64_t lack) {
    // A surplus of one resource must not lower the gold for another.
    if (lack <= 0) return;
    mLack.Set(resource, lack);
    // Added up, so show a resource once after Begin or its gold counts twice.
    mGoldForMissing += Systems().Player()->ResToGoldConvertion.getResGlodByType(resource, lack);
}

void TroopCostBlock::ShowResource(EnumWorldResourceType resource, int64_t needed, int64_t beforeEffects) {
    const int64_t stock = Panels::Stock(resource);
    ShowLine(mResources.at(static_cast<size_t>(resource)), ResourceSpec::GetResourceIconByType(resource), needed, stock,
             beforeEffects);
    NoteLack(resource, needed - stock);
}

void TroopCostBlock::ShowScrolls(int64_t needed) {
    if (needed == 0) return;
    constexpr auto scrolls = EnumWorldResourceType::PromotionReel;
    const int64_t stock = Resources().Scroll.Value();
    // Passing `needed` as the price before effects means the number is never green.
    ShowLine(mScrollsOrItem, ResourceSpec::GetResourceIconByType(scrolls), needed, stock, needed);
    NoteLack(scrolls, needed - stock);
}

// Returns whether he has enough. A lack of items isn't turned into gold, so the caller has to act
// on false; with no item record the answer is true.
bool TroopCostBlock::ShowItem(int32_t itemId, int64_t needed) {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    if (item) ShowLine(mScrollsOrItem, item->Icon(), needed, item->Count.Value(), needed);
    return !item || item->Count.Value() >= needed;
}

void TroopCostBlock::ShowTime(int32_t seconds, int64_t beforeEffects) {
    using enum EnumTextStyleColorOverride;
    TimedButton->SetSpriteName("icon_troop_time");
    TimedButton->SetNumberText(TimeSpec::SecondsToTimeString(seconds));
    TimedButton->SetNumberTextColorOverride(seconds < beforeEffects ? Green : None);
    // With 30 gold for the time and 12 for missing resources, the instant price is 42.
    mInstantGold =
        Systems().Player()->TimeToGoldConvertion.getGoldByTime(seconds, /*isInstant=*/true) + mGoldForMissing;
    InstantButton->SetSpriteName(IconSpriteName(IconType::Gold));
    InstantButton->SetNumberText(std::to_string(mInstantGold));
}

void TroopCostBlock::BuyLackThen(const Callback<>& order, const std::string& question,
                                 const std::string& button) const {
    // Nothing to buy: the order goes out at once, without a dialog.
    if (mGoldForMissing < 1) return order();
    const Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
    for (const auto& [resource, lack] : mLack) dialog->AddResource(resource, lack);
    // The dialog adds up the price by itself. The form that takes it again is the one that keeps the button's text.
    if (button.empty())
        dialog->ShowView(question, mGoldForMissing, order);
    else
        dialog->ShowView(question, button, order);
}

// ---- the queue ----

void TroopQueueBar::OnBind(Binder& node) {
    node("m_nameText", mName);
    node("mProgressBar", mProgress);
    node("mProgressBar/Text", mTime);
    node("Btns/m_clearCDBtn", mSpeedUpButton, [this] { OnSpeedUp(); });
}

void TroopQueueBar::Follow(const Ref<QueueInfo>& queue) {
    SetActive(bool(queue));
    // Ends the old watch before mQueue changes, as ShowLeft reads mQueue.
    mWatching = Disposable();
    mQueue = queue;
    if (!queue) return;
    const Ptr<ArmyModel> product =
        queue->Handler ? OwnTroops().GetArmyModelById(queue->Handler->ProductItemId()) : nullptr;
    mName->SetText(product ? product->GetName() : "");
    mSpeedUpButton->SetSpriteName(IconSpriteName(IconType::Gold));
    // ShowLeft divides by this, so it must not be 0.
    mDuration = std::max<int64_t>(queue->Duration, 1);
    // Last, since ShowLeft needs mQueue and mDuration.
    mWatching = queue->LeftTimeSeconds.Subscribe({this, &TroopQueueBar::ShowLeft});
}

void TroopQueueBar::ShowLeft(int64_t seconds) {
    if (seconds <= 0) return OnOver();
    // With 150 of 600 seconds left the bar stands at 450 / 600 = 0.75.
    mProgress->SetValue(float(mDuration - seconds) / float(mDuration));
    mTime->SetText(TimeSpec::SecondsToTimeString(static_cast<int32_t>(seconds)));
    mSpeedUpButton->SetNumberText(std::to_string(GoldToFinish(*mQueue, /*isInstant=*/true)));
}
