/*
 * Shows gains as cards or numbers that fly over the screen and then close themselves. The
 * UIManager functions open a container and call one of the Show methods, which fills it, picks a
 * starting place and hands an animation to Play; its completion closes the container. Flights that
 * start in the middle share a list, through which a new one finds room beside those still there.
 */
#include "ui/items/FlyRewardAnimationAlert.h"

#include "engine/core/Slot.h"
#include "engine/ui/layout/Layout.h"
#include "ui/animations/UIAnimations.h"
#include "ui/cells/FlyEffects.h"
#include "ui/core/UIManager.h"
#include "ui/items/ItemCards.h"
#include "ui/main/UIMainTD.h"

namespace {

constexpr float gainHeight = 120, cardHeight = 140;  // with the gap to the next
constexpr int maxColumns = 4;
// Weak, so the list keeps no flight alive. Those that are gone drop out when FindRoom writes the
// list back.
Slot<std::vector<Weak<FlyRewardAnimationAlert>>> flights;  // that have begun in the middle

// For power and experience: they end with the page below them. Items fly on when he leaves it.
Ref<UICustomAlert<FlyRewardAnimationAlert>> OpenClearFlight() {
    auto alert = UIManager::CreateCustomAlert<FlyRewardAnimationAlert>();
    alert->SetBgIsBlack(false);
    alert->SetBGAction(false);
    return alert;
}

}  // namespace

void UIManager::CreateFlyRewardItemAlert(const ItemPresenterInfoList& items) {
    Instance().CreateCustomAutonomy<FlyRewardAnimationAlert>(ViewLayer::Popup)->Content->ShowItemList(items);
}
void UIManager::CreateFlyPowerAlert(int64_t power, bool moveToPowerNode) {
    OpenClearFlight()->Content->ShowPower(power, moveToPowerNode);
}
void UIManager::CreateFlyExpAlert(int64_t exp) { OpenClearFlight()->Content->ShowExp(exp); }

void FlyRewardAnimationAlert::OnBind(Binder& node) { node("AnimationContainer", mCards); }

// Gains that fly at once don't cover each other: a new one begins below those that will rise, or above those that will
// fall.
float FlyRewardAnimationAlert::FindRoom(float height, bool rises) {
    RefList<FlyRewardAnimationAlert> others;
    for (const Weak<FlyRewardAnimationAlert>& flight : *flights)
        if (const Ref<FlyRewardAnimationAlert> other = flight.Lock()) others.push_back(other);
    // The side depends on the flights already there, not on the new one: a single riser among them
    // sends it below them all.
    const bool isBelow = std::ranges::any_of(others, &FlyRewardAnimationAlert::mRises);
    for (const Ref<FlyRewardAnimationAlert>& other : others) {
        // Start positions are centres, so half of each height keeps two apart. With mStartY at 0,
        // a gain of 120 next to a riser at 0 starts at -120; next to a falling block of 280 at 0
        // it starts at 200.
        const float away = (other->mHeight + height) / 2;
        mStartY = isBelow ? std::min(mStartY, other->mStartY - away) : std::max(mStartY, other->mStartY + away);
    }
    mHeight = height;
    mRises = rises;
    flights->assign(others.begin(), others.end());
    // Added last, once its place, height and direction are set, since later flights read them from
    // here.
    flights->emplace_back(this);
    return mStartY;
}

void FlyRewardAnimationAlert::AddCard(const Ref<ItemPresenterInfo>& info, float side) {
    Ref<ItemCardWithAmount> card = AddSubitemToNode<ItemCardWithAmount>(mCards);
    card->SetContext(info, EnumPresenterStyle::NoBorderIconOnlyStyle);
    card->SetContextScaleSize({side, side});
}

void FlyRewardAnimationAlert::ShowItemList(const ItemPresenterInfoList& list) {
    for (const Ref<ItemPresenterInfo>& info : list) AddCard(info, 120);
    // At least one column, so that an empty list doesn't divide by zero below. Seven items give 4
    // columns and (7 + 3) / 4 = 2 rows, so a height of 280.
    const int count = static_cast<int>(list.size()), columns = std::clamp(count, 1, maxColumns);
    const int rows = (count + columns - 1) / columns;
    mCards->Get<GridLayout>()->ConstraintCount = columns;
    Fly({0, FindRoom(cardHeight * static_cast<float>(rows), /*rises=*/false)});
}

// Flies between two given points and so neither looks for room nor joins the list. Both points
// come in world space and are turned into the card container's own.
void FlyRewardAnimationAlert::ShowItem(const Ref<ItemPresenterInfo>& info, Vector2 startPosition, Vector2 endPosition) {
    const auto toLocal = [&](Vector2 world) { return mCards->LocalPoint({world.x, world.y, 0}).XY(); };
    mCards->Get<GridLayout>()->CellSize = {100, 100};
    AddCard(info, 100);
    Fly(toLocal(startPosition), toLocal(endPosition));
}

void FlyRewardAnimationAlert::ShowPower(int64_t power, bool moveToPowerNode) {
    AddSubitemToNode<FlyCBuildView>()->ShowPower(power);
    // A gain that goes to the power display counts as rising, one that stays in the middle as
    // falling.
    const float place = FindRoom(gainHeight, /*rises=*/moveToPowerNode);
    if (!moveToPowerNode) return Fly({0, place});
    // Must be set before FlyTo, which takes the root's current position as its start.
    Root()->SetAnchoredPosition({0, place});
    Ptr<UIMainTD> main = UIManager::ActionBarViewMgr().GetActionBarView<UIMainTD>();
    // Without the main view there is no target to ask for, and the flight heads for the origin.
    FlyTo(main ? main->GetPowerSprPosition() : Vector3{});
}

void FlyRewardAnimationAlert::ShowExp(int64_t exp) {
    AddSubitemToNode<FlyCBuildView>()->ShowExp(exp);
    // Experience is always a riser, as its target is the player's head.
    Root()->SetAnchoredPosition({0, FindRoom(gainHeight, /*rises=*/true)});
    Ptr<UIItem> head = UIManager::ActionBarViewMgr().GetPlayerHeadNode();
    FlyTo(head ? head->Root()->Position() : Vector3{});
}

void FlyRewardAnimationAlert::Fly(Vector2 start, Vector2 end) {
    Play(Make<FlyRewardItemAnimat>(Root(), start, end, /*duration=*/1, /*stayDuration=*/0.3f));
}

void FlyRewardAnimationAlert::FlyTo(Vector3 place) {
    Play(Make<FlyMoveToUiAnimation>(Root(), Root()->Position().XY(), place.XY(), /*stayDuration=*/0.8f,
                                    /*duration=*/1));
}

void FlyRewardAnimationAlert::Play(Ref<UIAnimation> animation) {
    mAnimation = animation;
    // Added before Play, so that the end can't be missed, however soon it comes.
    animation->OnComplete.AddListener({this, &FlyRewardAnimationAlert::CloseContainer});
    animation->Play();
}

void FlyRewardAnimationAlert::OnDestroy() {
    // An animation that is still running must not go on moving a root that is being destroyed. It
    // is null if nothing was ever played.
    if (mAnimation) mAnimation->Stop();
    UIItem::OnDestroy();
}
