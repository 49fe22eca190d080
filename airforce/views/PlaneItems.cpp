/*
 * Shows planes, prices and research in parts that several windows share. A part first finds its
 * nodes in OnBind, and only then can a setter hand it something to show, because the setters write
 * straight to those nodes. Where a value can change, such as power, level or state, the setter
 * subscribes to it, and a later change redraws the part without another call.
 */
#include "airforce/views/PlaneItems.h"

#include "airforce/views/PlaneViewParts.h"
#include "assets/bundles/AssetPathUtils.h"
#include "engine/anim/Animator.h"
#include "engine/text/Parse.h"
#include "ui/display/ModelImage.h"

// ---- the model ----

void AirplaneModel_0::OnBind(Binder& node) {
    node("mNodePlane", mPicture);
    mPicture->ViewType = EnumRTViewType::AIR_PLANE;
    mPicture->Pixels = {512, 512};
    mPicture->OnModelMade = [](Ptr<Node> model) {  // only some planes move
        if (Ptr<Animator> animator = model->GetBelow<Animator>(/*inactiveToo=*/true)) animator->Play("normal");
    };
}

void AirplaneModel_0::UpdateView(Ptr<const Air_Force_PlaneConfigLine> config) {
    // The plane already shown is not loaded again. Plane 0 exists, so "nothing shown" has to be
    // -1. Without a config the picture stays as it was.
    if (!config || config->Id == mShownPlaneId) return;
    mShownPlaneId = config->Id;
    const std::string name = config->GetSkinPrefabName();
    mPicture->ShowModel({AssetPathUtils::GetAirPlaneAbFullPath(name), "ui_" + name});
}

void AirplaneModel_0::Clean() {
    // The id must go together with the picture: otherwise UpdateView would take the same plane for
    // still shown and leave the picture empty. mPicture is null until OnBind has run.
    mShownPlaneId = -1;
    if (mPicture) mPicture->Clear();
}

void AirplaneStage::OnBind(Binder& node) { node("NodeModel/Model", mModel)("NodePower/LblPowerValue", mPower); }

void AirplaneStage::SetData(const Ref<AirplaneInfo>& plane) {
    // Ends the subscription to an earlier plane, whose power would otherwise go on writing into
    // the same label.
    ClearDisposable();
    mModel->UpdateView(plane);
    const auto showPower = [this, isTrial = PlaneViews::IsTrial(plane)](int32_t power) {
        mPower->GetNode()->Parent()->SetActive(power > 0 && !isTrial);
        mPower->SetText(ItemViews::Grouped(power));
    };
    plane->SyncInfo.AirplanePower.Subscribe({this, showPower}).AddTo(Disposables());
}

// ---- the card ----

void AirplaneCard::OnBind(Binder& node) {
    node("mSprBg", mBackground)("NameLabel", mName)("AirStateNode", mStatePart);
    node("AirIcon", [this] { OnClickAirplane(); })("AirIcon/mNodePlane", mAirplaneModel);
    node("AirStateNode/SprAirStateIcon", mStateIcon)("AirStateNode/AirStateLabel", mState);
}

bool AirplaneCard::IsOwned() const { return PlaneViews::Air().AirplaneCtl().IsMyAirplane(*mPlane); }

void AirplaneCard::Binding(const Ref<AirplaneInfo>& plane) {
    mPlane = plane;
    mName->SetText(plane->Name());
    mBackground->SetHotImageId("bg_airplane_platform" + plane->Config.IDStr);
    mAirplaneModel->UpdateView(plane);
    // Either value leads to the same method, which works out the whole state anew. mPlane has to
    // be set before this, as UpdateAirState reads it.
    plane->SyncInfo.State.Subscribe({this, &AirplaneCard::UpdateAirState}).AddTo(WhileBound());
    plane->SyncInfo.StateMarch.Subscribe({this, &AirplaneCard::UpdateAirState}).AddTo(WhileBound());
}

// The first case that fits wins: not owned, marching, on guard, ready. So an own plane that is
// neither idle nor docked shows "March", not "On guard". A trial plane passes the first case even
// if IsOwned denies it.
void AirplaneCard::UpdateAirState() {
    const auto show = [this](int32_t textId, const char* icon) {
        mState->SetText(Lang::GetString(textId));
        mStateIcon->SetHotImageId(icon);
    };
    if (!IsOwned() && !PlaneViews::IsTrial(mPlane)) return show(163909, "airstate_icon_red");  // "Not yours yet"
    if (!mPlane->IsIdle()) return show(105150, "airstate_icon_red");                           // "March"
    const bool isGuard = mPlane->SyncInfo.State.Value() != EnumAirplaneState::enDocking;
    if (isGuard) return show(164327, "airstate_icon_gray");  // "On guard"
    show(164334, "airstate_icon_green");                     // "Ready"
}

// ---- level, stars and costs ----

void AirplaneRank::OnBind(Binder& node) {
    node("NodeLevel", mLevelBackground)("NodeLevel/mLabelLv", mLevel)("NodeStar/Star{0}", mStars, AIR_PLANE_STAR_MAX);
}

void AirplaneRank::SetData(const Ref<AirplaneInfo>& plane) {
    ClearDisposable();
    const auto show = [=, this] {
        mLevel->SetText(std::to_string(plane->SyncInfo.Level.Value()));
        mLevelBackground->SetHotImageId(plane->IsAnyCoreUnlock() ? "airplane_level_core" : "airplane_level");
        for (int32_t i = 0; i < AIR_PLANE_STAR_MAX; ++i)
            mStars[i]->SetHotImageId(i < plane->SyncInfo.Star.Value() ? "hv_star_new" : "hv_star_gray_new");
    };
    plane->SyncInfo.Level.Subscribe({this, show}).AddTo(Disposables());
    plane->SyncInfo.Star.Subscribe({this, show}).AddTo(Disposables());
}

void NeedItemList::SetCost(std::string_view needItem) {
    mCosts = ParsePairs(needItem, '|', ':');
    // Items that the bag can't look up are dropped before anything is shown, so they get no card
    // and don't keep IsFull from being true. "5:2|7:1" gives the pairs (5, 2) and (7, 1).
    std::erase_if(mCosts, [](const auto& cost) { return !Bag().EnsureGetItemById(cost.first); });
    ShowItems<NeedItemPresenter>(Root(), mCosts, [](NeedItemPresenter& card, const std::pair<int32_t, int32_t>& cost) {
        card.SetData(&PlaneViews::Item(cost.first), cost.second);
    });
}

// An empty price counts as met, since all_of is true for an empty list.
bool NeedItemList::IsFull() const {
    return std::ranges::all_of(mCosts,
                               [](const auto& cost) { return Bag().IsEnoughItemCount(cost.first, cost.second); });
}

std::vector<int32_t> NeedItemList::ItemIds() const {
    std::vector<int32_t> ids;
    for (const auto& [id, count] : mCosts) ids.push_back(id);
    return ids;
}

// ---- panels and skills ----

void AirplaneInfoPanel::OnBind(Binder& node) {
    node("NodeTitle/LblTitle", mTitle)("NodeCenter", mCenter);
    node("NodeTitle/BtnClue", mClueButton, [this] { OnClickClue(); });
}

void AirplaneInfoPanel::SetTitle(const std::string& title) { mTitle->SetText(title); }

void AirplaneSkillCell::OnBind(Binder& node) {
    node("mSprTechIcon", mIcon)("mSprTechIcon/mLblLv", mScienceLevel)("mSprTechIcon/mSprLock", mLock);
    node("Texts/mLblTechTitle", mScienceName).Optional("Texts/mLblTechDes", mDescription);
    node("", [this] {
        // Both fields are read at the tap, so this one handler serves whatever SetData stored
        // last.
        if (mOnClicked) return mOnClicked(mScience);
        PlaneViews::Air().UIController.OpenAfScienceInfoView(mScience);
    });
}

void AirplaneSkillCell::SetData(const Ref<AfScienceModel>& model, Callback<Ref<AfScienceModel>> clickAction) {
    mScience = model;
    mOnClicked = std::move(clickAction);
    // Assigning here ends the subscription to the earlier model. The fields are set first because
    // UpdateUI reads mScience, and the lambda reaches the override of a derived cell.
    mScienceSubscription = model->RefreshModel.Subscribe({this, [this] { UpdateUI(); }});
}

void AirplaneSkillCell::UpdateUI() {
    const AfScienceModel& science = *mScience;
    // Level 0 alone is not locked: if it can be researched now, it shows in colour with a text
    // such as "0/10".
    const bool isLocked = science.Level < 1 && !science.CanResearch();
    mIcon->SetHotImageId(std::string(science.Config->Icon));
    ImageExtension::SetGrayForUI(mIcon, isLocked);
    mLock->SetActive(isLocked);
    mScienceLevel->SetText(isLocked || science.MaxLv.empty() ? "" : Format("{0}/{1}", science.Level, science.MaxLv));
    mScienceName->SetText(Lang::GetString(science.Config->Name));
    if (mDescription) mDescription->SetText(Lang::GetString(science.Config->Description));
}

namespace {

struct AirplaneNoSkillsCell : UIItem {};

}  // namespace

void AirplaneSkillPanel::SetData(const AirplaneInfo& plane, const Callback<Ref<AfScienceModel>>& clickAction) {
    SetTitle(Lang::GetString("airplane_skill"));
    const Ref<UIItem> none = AddSubitemToNode<AirplaneNoSkillsCell>();
    // Runs again whenever the list changes, after SetData has returned, so it keeps its own copies
    // of none and clickAction.
    const auto show = [=, this](const RefList<AfScienceModel>& skills) {
        none->SetActive(skills.empty());
        ShowItems<AirplaneSkillCell>(
            NodeCenter(), skills,
            [&](AirplaneSkillCell& cell, const Ref<AfScienceModel>& skill) { cell.SetData(skill, clickAction); });
    };
    plane.ListScienceSkill.Subscribe({this, show}).AddTo(Disposables());
}
