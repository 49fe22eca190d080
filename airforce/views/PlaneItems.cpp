#include "airforce/views/PlaneItems.h"

#include "airforce/views/PlaneViewParts.h"
#include "assets/bundles/AssetPathUtils.h"
#include "engine/anim/Animator.h"
#include "engine/text/Parse.h"
#include "ui/display/ModelImage.h"

// ---- the model ----

void AirplaneModel_0::OnBind(Binder& node) {
    node("mNodePlane", mNodePlane);
    mNodePlane->ViewType = EnumRTViewType::AIR_PLANE;
    mNodePlane->Pixels = {512, 512};
    mNodePlane->OnModelMade = [](Ptr<Node> model) {  // only some planes move
        if (Ptr<Animator> animator = model->GetBelow<Animator>(/*inactiveToo=*/true)) animator->Play("normal");
    };
}

void AirplaneModel_0::UpdateView(Ptr<const Air_Force_PlaneConfigLine> config) {
    if (!config || std::exchange(mShownId, config->Id) == config->Id) return;
    const std::string name = config->GetSkinPrefabName();
    mNodePlane->ShowModel({AssetPathUtils::GetAirPlaneAbFullPath(name), "ui_" + name});
}

void AirplaneModel_0::Clean() {
    mShownId = -1;
    if (mNodePlane) mNodePlane->Clear();
}

void AirplaneStage::OnBind(Binder& node) { node("NodeModel/Model", mModel)("NodePower/LblPowerValue", mLblPowerValue); }

void AirplaneStage::SetData(const Ref<AirplaneInfo>& plane) {
    ClearDisposable();
    mModel->UpdateView(plane);
    const auto showPower = [this, isTrial = PlaneViews::IsTrial(plane)](int32_t power) {
        mLblPowerValue->GetNode()->Parent()->SetActive(power > 0 && !isTrial);
        mLblPowerValue->SetText(ItemViews::Grouped(power));
    };
    plane->SyncInfo.AirplanePower.Subscribe({this, showPower}).AddTo(Disposables());
}

// ---- the card ----

void AirplaneCard::OnBind(Binder& node) {
    node("mSprBg", mSprBg)("NameLabel", mNameLabel)("AirStateNode", mAirStateNode);
    node("AirIcon", [this] { OnClickAirplan(); })("AirIcon/mNodePlane", mAirplaneModel);
    node("AirStateNode/SprAirStateIcon", mStateIcon)("AirStateNode/AirStateLabel", mStatelabel);
}

bool AirplaneCard::IsOwned() const { return PlaneViews::Air().AirplaneCtl().IsMyAirplane(*mAirplaneInfo); }

void AirplaneCard::Binding(const Ref<AirplaneInfo>& plane) {
    mAirplaneInfo = plane;
    mNameLabel->SetText(plane->Name());
    mSprBg->SetHotImageId("bg_airplane_platform" + plane->Config.IDStr);
    mAirplaneModel->UpdateView(plane);
    plane->SyncInfo.State.Subscribe({this, &AirplaneCard::UpdateAirState}).AddTo(WhileBound());
    plane->SyncInfo.StateMarch.Subscribe({this, &AirplaneCard::UpdateAirState}).AddTo(WhileBound());
}

void AirplaneCard::UpdateAirState() {
    const auto show = [this](int32_t textId, const char* icon) {
        mStatelabel->SetText(Lang::GetString(textId));
        mStateIcon->SetHotImageId(icon);
    };
    if (!IsOwned() && !PlaneViews::IsTrial(mAirplaneInfo)) return show(163909, "airstate_icon_red");  // "Not yours yet"
    if (!mAirplaneInfo->IsIdle()) return show(105150, "airstate_icon_red");                           // "March"
    const bool isGuard = mAirplaneInfo->SyncInfo.State.Value() != EnumAirplaneState::enDocking;
    if (isGuard) return show(164327, "airstate_icon_gray");  // "On guard"
    show(164334, "airstate_icon_green");                     // "Ready"
}

// ---- level, stars and costs ----

void AirplaneRank::OnBind(Binder& node) {
    node("NodeLevel", mSprLevelBG)("NodeLevel/mLabelLv", mLabelLv)("NodeStar/Star{0}", mStars, AIR_PLANE_STAR_MAX);
}

void AirplaneRank::SetData(const Ref<AirplaneInfo>& plane) {
    ClearDisposable();
    const auto show = [=, this] {
        mLabelLv->SetText(std::to_string(plane->SyncInfo.Level.Value()));
        mSprLevelBG->SetHotImageId(plane->IsAnyCoreUnlock() ? "airplane_level_core" : "airplane_level");
        for (int32_t i = 0; i < AIR_PLANE_STAR_MAX; ++i)
            mStars[i]->SetHotImageId(i < plane->SyncInfo.Star.Value() ? "hv_star_new" : "hv_star_gray_new");
    };
    plane->SyncInfo.Level.Subscribe({this, show}).AddTo(Disposables());
    plane->SyncInfo.Star.Subscribe({this, show}).AddTo(Disposables());
}

void NeedItemList::SetCost(std::string_view needItem) {
    mCosts = ParsePairs(needItem, '|', ':');
    std::erase_if(mCosts, [](const auto& cost) { return !Bag().EnsureGetItemById(cost.first); });
    ShowItems<NeedItemPresenter>(Root(), mCosts, [](NeedItemPresenter& card, const std::pair<int32_t, int32_t>& cost) {
        card.SetData(&PlaneViews::Item(cost.first), cost.second);
    });
}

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
    node("NodeTitle/LblTitle", mLblTitle)("NodeCenter", mNodeCenter);
    node("NodeTitle/BtnClue", mBtnClue, [this] { OnClickClue(); });
}

void AirplaneInfoPanel::SetTitle(const std::string& title) { mLblTitle->SetText(title); }

void AirplaneSkillCell::OnBind(Binder& node) {
    node("mSprTechIcon", mSprTechIcon)("mSprTechIcon/mLblLv", mLblLv)("mSprTechIcon/mSprLock", mSprLock);
    node("Texts/mLblTechTitle", mLblTechTitle).Optional("Texts/mLblTechDes", mLblTechDes);
    node("", [this] {
        mCellClickAction ? mCellClickAction(mAfScienceModel)
                         : PlaneViews::Air().UIController.OpenAfScienceInfoView(mAfScienceModel);
    });
}

void AirplaneSkillCell::SetData(const Ref<AfScienceModel>& model, Callback<Ref<AfScienceModel>> clickAction) {
    mAfScienceModel = model;
    mCellClickAction = std::move(clickAction);
    mScienceDisposable = model->RefreshModel.Subscribe({this, [this] { UpdateUI(); }});
}

void AirplaneSkillCell::UpdateUI() {
    const AfScienceModel& science = *mAfScienceModel;
    const bool isLocked = science.Level < 1 && !science.CanResearch();
    mSprTechIcon->SetHotImageId(std::string(science.Config->Icon));
    ImageExtension::SetGrayForUI(mSprTechIcon, isLocked);
    mSprLock->SetActive(isLocked);
    mLblLv->SetText(isLocked || science.MaxLv.empty() ? "" : Format("{0}/{1}", science.Level, science.MaxLv));
    mLblTechTitle->SetText(Lang::GetString(science.Config->Name));
    if (mLblTechDes) mLblTechDes->SetText(Lang::GetString(science.Config->Description));
}
