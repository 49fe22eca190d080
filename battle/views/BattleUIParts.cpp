/*
 * Runs the troop and skill nodes of the battle's interface, the items that fly over it and the
 * reward toast. A press on a node goes to the owner's SelectedNode, and the highlight is set
 * separately by SetAsSelected, so a node doesn't mark itself. A skill node also follows the
 * battle's morale, works out its cost and turns grey when morale is too low. SetOwner has to come
 * before a skill node is launched, because the cost is worked out through the owner.
 */
#include "battle/views/BattleUIParts.h"

#include "app/audio/AudioSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/views/RTSBattleUI.h"
#include "battle/views/RTSBattleView.h"
#include "city/items/ItemHelper.h"
#include "engine/anim/Animator.h"
#include "foundation/basic/Agent.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/views/HeroCardSmall.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/behaviours/DragAreas.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"

namespace {

// A node whose template has no Animator passes null and just goes without the animation.
void PlaySelection(Ptr<Animator> animator, bool isSelected) {
    if (animator) animator->Play(isSelected ? "breathe" : "empty");
}

}  // namespace

// ---- a troop ----

void RTSBattleUI_NodeTroop::OnBind(Binder& node) { node("root/m_nodeTroop", mTroopPlace); }

void RTSBattleUI_NodeTroop::OnInitializeComponent() {
    mAnimator = Root()->GetBelow<Animator>();
    mCard = AddSubitemToNode<ItemPresenter>(mTroopPlace);
    mCard->SetContextScaleSize(mTroopPlace->Size());
    mCard->SetClickListener({this, [this](Ptr<ItemPresenter>) { OnClick(); }});
}

void RTSBattleUI_NodeTroop::Launch(const std::string& heroUid) {
    Show();
    // An empty id leaves the place visible but doesn't touch the card or the stored hero.
    if (heroUid.empty()) return;
    Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroUid);
    // An unknown hero leaves an empty id, which SetAsSelected never takes for the chosen one.
    mHeroUuid = hero ? hero->UUID : "";
    mCard->SetContext(hero);
    if (Ptr<HeroCardSmall> card = mCard->GetItemView<HeroCardSmall>()) {
        card->SetCardStyle(EnumHeroSmallCardStyle::HeroAddArmyStyle);
        card->HideHelpHeroTime();
    }
}

void RTSBattleUI_NodeTroop::OnClick() {
    // A node without a hero makes no sound and selects nothing.
    if (!mCard->GetContext()) return;
    Systems().Audio()->PlayUIAudio("unit_select");
    mOwner->SelectedNode(mHeroUuid, RTSBattleUI::NoSkill);
}

void RTSBattleUI_NodeTroop::SetAsSelected(const std::string& troopUuid) {
    // When a skill is chosen, the owner is given an empty troop id. Without the first test that id
    // would match the nodes that have no hero.
    const bool isSelected = !mHeroUuid.empty() && mHeroUuid == troopUuid;
    mCard->SetSelectAble(isSelected);
    PlaySelection(mAnimator, isSelected);
}

// ---- a skill ----

void RTSBattleUI_NodeSkill::OnBind(Binder& node) {
    node("root/m_nodeSkill/ItemPresenter", mSkillPlace)("root/m_nodeSkill/Default", mMoveFace);
    node("root/m_nodeSkill/Default/DefaultIcon", mMoveIcon)("root/m_nodeSkill/Default/DefaultBg", mMoveBackground);
    node("root/m_nodeSkill/DefaultSelect", mChosenRing);
    node("root/m_nodeSkill/ItemEventButton", mSkillButton);
    node("root/m_nodeSkill/DefaultEventButton", mMoveButton);
    node("root/m_lblPowerConsume", mCostText);
}

void RTSBattleUI_NodeSkill::OnInitializeComponent() {
    mAnimator = Root()->GetBelow<Animator>();
    mSkillCard = AddSubitemToNode<ItemPresenter>(mSkillPlace);
    mSkillCard->SetContextScaleSize(mSkillPlace->Size());
    // Only for templates in which mSkillButton doesn't cover the card.
    mSkillCard->SetClickListener({this, [this](Ptr<ItemPresenter>) { OnSelect(); }});
    mChosenRing->SetActive(false);
    ListenTo(mSkillButton);
    ListenTo(mMoveButton);
}

// Both buttons get the same handlers, as ShowFace keeps just one of them active. Selection happens
// on pointer down, so it comes before a drag begins.
void RTSBattleUI_NodeSkill::ListenTo(Ptr<ClickAndDragAreMutuallyButton> button) {
    button->OnPointerDownEvent.AddListener({this, &RTSBattleUI_NodeSkill::OnSelect});
    button->OnLongPressEvent.AddListener({this, &RTSBattleUI_NodeSkill::OnLongPress});
    button->OnDragEvent.AddListener({this, &RTSBattleUI_NodeSkill::OnDrag});
    button->OnEndDragEvent.AddListener({this, &RTSBattleUI_NodeSkill::OnDragEnd});
}

// Meant to be called once, before launching: ShowCost reads mOwner, and a further call would add
// two more subscriptions.
void RTSBattleUI_NodeSkill::SetOwner(RTSBattleUI* owner, Ptr<Node> top, int32_t index) {
    mOwner = owner;
    mDescriptionPlace = top;
    mIndex = index;
    RTSMorale& morale = *owner->Battle().Morale;
    morale.MoraleShowValue.Subscribe({this, &RTSBattleUI_NodeSkill::ShowIfAffordable}).AddTo(Disposables());
    morale.mCutMorale.Subscribe({this, [this](float) { ShowCost(); }}).AddTo(Disposables());
}

// ShowIfAffordable goes by which face is active, so this has to run before ShowCost.
void RTSBattleUI_NodeSkill::ShowFace(bool isDefault) {
    Show();
    mMoveFace->SetActive(isDefault);
    mMoveButton->SetActive(isDefault);
    mSkillPlace->SetActive(!isDefault);
    mSkillButton->SetActive(!isDefault);
}

void RTSBattleUI_NodeSkill::ShowCost() {
    // Worked out from the cost before discount each time, so that repeated discounts don't pile
    // up.
    mMoraleCost = mOwner->Battle().Morale->GetMoraleByOrigin(mCostBeforeDiscount);
    mCostText->SetText(std::to_string(mMoraleCost));
    // A new cost can change whether the node is grey even if morale stays the same.
    ShowIfAffordable(mOwner->Battle().Morale->MorlaeSecNum());
}

void RTSBattleUI_NodeSkill::LaunchDefault() {
    ShowFace(/*isDefault=*/true);
    SkillId = SkillContainer::RTS_MOVE_SKILL;
    mCostBeforeDiscount = SkillContainer::RTS_MOVE_SKILL_MORALCOST;  // the battle begins: it hasn't been used yet
    ShowCost();
}

void RTSBattleUI_NodeSkill::Launch(const std::string& heroUid) {
    // An empty id returns before ShowFace, so this call doesn't make the node visible.
    if (heroUid.empty()) return;
    ShowFace(/*isDefault=*/false);
    Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroUid);
    mSkill = hero && hero->Skill ? hero->Skill->GetFirstRTSSkill() : nullptr;
    if (!mSkill) return;
    SkillId = mSkill->Id;
    mCostBeforeDiscount = mSkill->GetMoraleCostTotal();
    mSkillCard->SetContext(mSkill, EnumPresenterStyle::BorderIconOnlyStyle);
    ShowCost();
}

void RTSBattleUI_NodeSkill::UpdateMoraleCost() {
    // Without mSkill the cost of a move is asked for anew, as it can differ from the constant used
    // when the battle begins.
    mCostBeforeDiscount = mSkill ? mSkill->GetMoraleCostTotal() : SkillContainer::GetMoveCost();
    ShowCost();
}

void RTSBattleUI_NodeSkill::ShowIfAffordable(float morale) {
    // Morale equal to the cost is enough: with a cost of 3, a morale of 2.9 is grey and 3.0 isn't.
    const bool isGray = morale < static_cast<float>(mMoraleCost);
    if (mSkillPlace->IsActive()) return mSkillCard->SetGray(isGray);
    if (!mMoveFace->IsActive()) return;
    ImageExtension::SetGrayForUI(mMoveIcon, isGray);
    ImageExtension::SetGrayForUI(mMoveBackground, isGray);
}

void RTSBattleUI_NodeSkill::SetAsSelected(int32_t skillId) {
    const bool isSelected = skillId == SkillId;
    mChosenRing->SetActive(isSelected);
    PlaySelection(mAnimator, isSelected);
}

// ---- fingers on a skill ----

void RTSBattleUI_NodeSkill::OnSelect() {
    if (CanBeCast()) mOwner->SelectedNode("", SkillId);
}

void RTSBattleUI_NodeSkill::OnLongPress(bool begins) {
    Ptr<RTSBattleView> view = RTSBattleView::Find();
    if (!view || !CanBeCast()) return;
    // One event reports both ends of the press: true opens the description and false removes it.
    if (!begins) return view->RemoveSkillDesc();
    view->CreateSkillDesc(mDescriptionPlace->Position(),
                          mSkill ? mSkill->Desc() : Lang::GetString("skilldesc_RTS_Flag"), mIndex);
}

void RTSBattleUI_NodeSkill::OnDrag(PointerEvent* event) {
    if (CanBeCast()) mOwner->Battle().OnDragSkillEvent.Invoke(SkillId, event->Position);
}

void RTSBattleUI_NodeSkill::OnDragEnd(PointerEvent* event) {
    if (!CanBeCast()) return;
    // Raised before the check below, so listeners learn that the drag has ended even when nothing
    // is cast.
    mOwner->Battle().OnEndDragSkillEvent.Invoke(SkillId);
    if (event->Position == event->PressPosition) return;  // brought back, or the window has lost its focus
    // The chosen skill is cast where the ground is clicked.
    if (Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer()) views->SimulateClickGround();
}

// ---- what flies ----

Ref<TweenSequence> FlyMoraleEffect::Rise(const Ref<Node>& item, const Vector3& beginPos) {
    // Starts the part that both effects share and returns its steps unfinished, so that the caller
    // can append its own.
    constexpr float height = 100;
    constexpr double riseSeconds = 0.3;
    item->SetActive(true);
    item->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Vector2 point;
    // beginPos is a point in the battle's world, so it has to go through the camera to become a
    // place on Root. The item is placed only if that succeeds.
    Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    if (cameras != nullptr && cameras->CurrentCamera() &&
        Agent::WorldToRectTransformLocalPosition(Root(), cameras->CurrentCamera()->GetCamera()->Target(), beginPos,
                                                 point))
        item->SetAnchoredPosition(point);
    // Listed from here on, so that StopEffect can destroy an item in the middle of its flight.
    mFlying.push_back(item);
    item->SetLocalScale({0.5f, 0.5f, 0.5f});
    Tween::Scale(item, Vector3::One, riseSeconds);
    Ref<TweenSequence> steps = Tween::Sequence();
    // Axis 1 is y: an item that starts at 40 rises to 140. The growth above runs beside these
    // steps for the same 0.3 seconds.
    steps->Append(Tween::MoveAnchoredAxis(item, 1, point.y + height, riseSeconds)->SetEase(Ease::InSine));
    steps->EndWith(item);
    return steps;
}

void FlyMoraleEffect::PlayEffect(Ptr<Node> item, const Vector3& beginPos, const Vector3& endPos, Callback<> onFlyEnd,
                                 bool cloneItem) {
    // The callback comes after 0.3 + 0.5 + 0.5 = 1.3 seconds. A null item returns without calling
    // it.
    constexpr double restSeconds = 0.5, flightSeconds = 0.5;
    if (!item) return;
    // Without cloning, the passed node itself flies and is destroyed at the end, so the caller
    // must not count on it afterwards.
    const Ref<Node> flying = cloneItem ? item->Clone(Root()) : Ref<Node>(item);
    const Ref<TweenSequence> steps = Rise(flying, beginPos);
    steps->AppendInterval(restSeconds);
    steps->Append(Tween::Move(flying, endPos, flightSeconds)->SetEase(Ease::InSine));
    steps->OnComplete({this, [this, flying, onFlyEnd] {
                           // Comes first, so the callback already finds mFlying without this item.
                           RemoveItem(flying);
                           onFlyEnd();
                       }});
}

void FlyMoraleEffect::PlayGoodsEffect(Ptr<Node> item, const Vector3& beginPos, const std::string& icon) {
    constexpr float iconSize = 40;
    constexpr double restSeconds = 0.2;
    if (!item) return;
    const Ref<Node> flying = item->Clone(Root());
    if (Ptr<UIHotImage> image = flying->Get<UIHotImage>()) {
        // Set before the id, so that an image which loads at once is scaled too. The reference is
        // weak because the image would otherwise keep itself alive through its own callback.
        image->OnLoadOKCallback = [weak = Weak<UIHotImage>(image)] {
            if (const Ref<UIHotImage> loaded = weak.Lock()) ItemHelper::AutoScaleBySize(loaded, iconSize);
        };
        image->SetHotImageId(icon);
    }
    const Ref<TweenSequence> steps = Rise(flying, beginPos);
    // Goods only rise and rest, 0.5 seconds in all, and are then removed.
    steps->AppendInterval(restSeconds);
    steps->OnComplete({this, [this, flying] { RemoveItem(flying); }});
}

void FlyMoraleEffect::RemoveItem(const Ref<Node>& item) {
    std::erase(mFlying, item);
    ::Destroy(item);
}

void FlyMoraleEffect::StopEffect() {
    // The member is emptied before the loop, so a change to mFlying during the destruction can't
    // disturb it.
    for (const Ref<Node>& item : std::exchange(mFlying, {})) ::Destroy(item);
}

// An item that wasn't cloned need not be under Root, so it has to be destroyed separately.
void FlyMoraleEffect::OnDestroy() {
    UIItem::OnDestroy();
    StopEffect();
}

// ---- a reward ----

void ToastReward::OnBind(Binder& node) { node("RewardNode", mRewardPlace)("Icon", mIcon)("Num", mCount); }

void ToastReward::OnInitializeComponent() {
    mRewardCard = AddSubitemToNode<ItemPresenter>(mRewardPlace);
    mRewardCard->SetContextScaleSize(mRewardPlace->Size());
}

void ToastReward::ShowNumber(int64_t count) { mCount->SetText(Format("+{0}", count)); }

// The two overloads set the card and the icon to opposite states, so one toast can be launched
// again in either way. The item must not be null, and its count is read just once.
void ToastReward::Launch(const Ref<ItemPresenterInfo>& item) {
    mRewardPlace->SetActive(true);
    mIcon->SetActive(false);
    mRewardCard->SetContext(item, EnumPresenterStyle::BorderIconOnlyStyle);
    ShowNumber(item->Count.Value());
}

void ToastReward::Launch(const std::string& iconName, int64_t count) {
    mRewardPlace->SetActive(false);
    mIcon->SetActive(true);
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(iconName));
    ShowNumber(count);
}
