/*
 * Shows what a move of the city to another server means and costs, and starts it on confirmation.
 * Open stores the target and calls ShowMove, which fills the alert from CrossServerSpec. For kinds
 * with a countdown, ShowTimeLeft then runs at once and again each second. OnClickGo passes the
 * stored target on to the cross-server controller.
 */
#include "worldmap/kingdom/CrossKingdomThreeHourTele.h"

#include "app/specs/SmallSpecs.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

void CrossKingdomThreeHourTele::Open(EnumCrossServerType type, int32_t serverId, RapidVector2Int logicPosition) {
    const auto alert = OpenAlert<CrossKingdomThreeHourTele>({.Layer = ViewLayer::Cover});
    alert->mCrossServerType = type;
    alert->mTargetServerId = serverId;
    alert->mTargetLogicPosition = logicPosition;
    // Must come after the fields are set: ShowMove chooses its texts, item and countdown by
    // mCrossServerType.
    alert->ShowMove();
}

void CrossKingdomThreeHourTele::OnBind(Binder& node) {
    node("Title/txt_Title", mTitleText);
    node("Content/Item", mItemPlace);
    node("Content/m_desLabel", mDescriptionText);
    node("mLblWarning", mWarningText);
    node("Bottom/m_cancelBtn", &CrossKingdomThreeHourTele::CloseAlert);
    node("Bottom/m_goBtn", &CrossKingdomThreeHourTele::OnClickGo);
}

void CrossKingdomThreeHourTele::ShowMove() {
    const int32_t itemId = CrossServerSpec::GetRequiredToolId(mCrossServerType);
    // An id of 0 means that the move costs no item. The place of the item is then hidden, as it is
    // for an unknown item.
    const Ref<ItemInfo> item = itemId ? Bag().EnsureGetItemById(itemId) : nullptr;
    const bool hasItem = item && !item->IsUnknow();
    mItemPlace->SetActive(hasItem);
    if (hasItem) AddSubitemToNode<ItemPresenter>(mItemPlace)->SetContext(item);
    mTitleText->SetText(CrossServerSpec::GetName(mCrossServerType));
    mDescriptionText->SetText(CrossServerSpec::GetDesc(mCrossServerType));
    // Hidden at first, because ShowTimeLeft only ever turns the warning on.
    mWarningText->SetActive(false);
    if (!CrossServerSpec::ShouldShowCountingDown(mCrossServerType)) return;
    // Tied to the alert's disposables, so the ticking ends with the alert.
    Timer::Every(1, {this, &CrossKingdomThreeHourTele::ShowTimeLeft}).AddTo(Disposables());
    ShowTimeLeft();
}

void CrossKingdomThreeHourTele::ShowTimeLeft() {
    // For all but new players the warning waits for the last three hours: at 10801 seconds it
    // stays hidden, at 10800 it appears. A new player sees his time from the start, and the alert
    // closes once it is below zero.
    constexpr int32_t soon = 3 * TimeHelper::ONE_HOUR;
    const int32_t secondsLeft = CrossServerSpec::GetEndDurationInSec(mCrossServerType);
    if (mCrossServerType == EnumCrossServerType::NewPlayer) {
        if (secondsLeft < 0) return CloseAlert();  // only for them: the time is theirs (see GetEndDurationInSec)
        mWarningText->SetActive(true);
        mWarningText->SetText(Lang::GetString("vanish_time_text", TimeSpec::SecondsToTimeString(secondsLeft)));
    } else if (secondsLeft >= 0 && secondsLeft <= soon) {
        mWarningText->SetActive(true);
        mWarningText->SetText(Lang::GetString("cross_kingdom_ends_soon"));
    }
}

void CrossKingdomThreeHourTele::OnClickGo() {
    Systems().WorldMap()->CrossServerController().MoveCityToOtherBattleField(
        mTargetServerId, mTargetLogicPosition, mCrossServerType, CrossServerSpec::GetRequiredToolId(mCrossServerType));
    CloseAlert();
}
