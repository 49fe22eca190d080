#include "progression/vip/views/VipActiveView.h"

#include "city/items/ItemTypes.h"
#include "progression/vip/VipBoxInfo.h"
#include "progression/vip/VipSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace {

struct VipActiveCellModel {
    enum E_State { Normal, ActionAdd, ValueAdd } State;  // as at the level below, new, raised
    std::string Name, Value;
};

// The new ones first, then the raised ones.
std::vector<VipActiveCellModel> PrivilegesOf(int32_t levelIndex) {
    const auto before = VipSpec::GetVipActiveInfoDict(levelIndex - 1), now = VipSpec::GetVipActiveInfoDict(levelIndex);
    std::vector<VipActiveCellModel> rows;
    const auto add = [&](VipActiveCellModel::E_State state, const std::string& key, const VipActiveInfo& info) {
        std::string value = VipSpec::GetVipItemValueStr(key, info.Value);
        if (state == VipActiveCellModel::ActionAdd) value += " (" + Lang::GetString(162297) + ")";  // "new"
        rows.push_back({state, std::string(info.Config->Text), value});
    };
    for (const auto& [key, info] : now)
        if (!before.Has(key)) add(VipActiveCellModel::ActionAdd, key, info);
    for (const auto& [key, info] : before)
        if (info.Value < now.Get(key).Value) add(VipActiveCellModel::ValueAdd, key, now.Get(key));
    // No level takes anything away, so "greater" never comes.
    for (const auto& [key, info] : before)
        if (info.Value >= now.Get(key).Value) add(VipActiveCellModel::Normal, key, info);
    return rows;
}

class VipActiveCell : public UIItem {
public:
    void Binding(const VipActiveCellModel& model, int index) {
        const auto styleOf = [](bool isBetter) {
            return isBetter ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::WhiteBlue_Normal_;
        };
        mSprBG->SetActive(index % 2 == 0);
        mSprIcon->SetActive(model.State == VipActiveCellModel::ActionAdd);
        mLbName->SetStyle(styleOf(model.State == VipActiveCellModel::ActionAdd));
        mLbName->SetText(Lang::GetString(model.Name));
        mLbValue->SetStyle(styleOf(model.State != VipActiveCellModel::Normal));
        mLbValue->SetText(model.Value);
    }

private:
    void OnBind(Binder& node) override {
        node("SprBG", mSprBG)("NodeContent/Mark/SprIcon", mSprIcon);
        node("NodeContent/LbName", mLbName)("NodeContent/LbValue", mLbValue);
    }

    Ref<Node> mSprBG, mSprIcon;
    Ref<StyledText> mLbName, mLbValue;
};

}  // namespace

std::vector<const VipConfigPackLine*> VipDetailRows() {
    std::vector<const VipConfigPackLine*> rows;
    for (const VipConfigPackLine& row : VipConfigPack::DataList()) rows.push_back(&row);
    if (!VipConfigPack::IsNew() && !VipData().ShowsSVip())
        rows.resize(std::min<size_t>(rows.size(), VipData().SVipBeginLevel() - 1));
    return rows;
}

VipActiveView::VipActiveView() : mIsNew(VipConfigPack::IsNew()) {
    SetAsset(mIsNew ? "vipsystem/prefab/vipactiveviewv2.assetbundle" : "vipsystem/prefab/vipactiveview.assetbundle");
}

void VipActiveView::OnBind(Binder& node) {
    node("Page/Top/LbTitleName", mLbTitleName)("Page/EffectScroll", mEffectScroll)("Page/NodeSuper", mNodeSuper);
    node("Page/NodeSuper/mSuperVipState", mSuperVipState)("Page/NodeSuper/SuperReward", mSuperReward);
    node("Page/NodeSuper/More/mSuperMoreLabel", mSuperMoreLabel);
    node("Page/NodeSuper/More/SuperBtnConfirm", mSuperBtnConfirm, &VipActiveView::OnSuperConfirm);
    if (mIsNew) return;
    node("Page/Top/BtnClose", [this] { OnCloseAction(); });
    node("Page/NodeBottom", mNodeBottom)("Page/NodeBottom/mMoreLabel", mMoreLabel);
    node("Page/NodeBottom/BtnConfirm", &VipActiveView::OnMorePoints);
}

void VipActiveView::SetData(int32_t levelIndex) {
    WhileBound().Clear();
    mLevelIndex = levelIndex;
    mIsLock = VipData().VipLevel.Value() < levelIndex + 1;
    mLbTitleName->SetText(
        Format(mIsNew ? Lang::GetString("vip_title_desc") : Lang::GetString(Lang::Vip), levelIndex + 1));
    ShowLock();
    ShowRows<VipActiveCell>(mEffectScroll, PrivilegesOf(levelIndex));
    VipData().VipPoints.Subscribe({this, &VipActiveView::ShowMissingPoints}).AddTo(WhileBound());
}

// ---- what is missing, and the gift ----

namespace {

std::string MissingPoints(int32_t levelIndex) {
    const auto row = VipConfigPack::GetDataById(VipConfigPack::FirstId + levelIndex);
    // Each page has its row: the 1 is never used.
    const int64_t missing = (row ? row->Point : 1) - VipData().VipPoints.Value();
    return Lang::GetString("vip_need_points", NumberText(std::max<int64_t>(missing, 0), "N0"));
}

}  // namespace

void VipActiveView::ShowLock() {
    const RefList<VipBoxInfo>& boxes = VipData().VipBoxInfoList();
    const Ref<VipBoxInfo> box = mLevelIndex < std::ssize(boxes) ? boxes[mLevelIndex] : nullptr;
    const bool isSuper = box && (mIsNew ? !box->SuperRewards.empty() : box->Level() >= VipData().SVipBeginLevel());
    mNodeSuper->SetActive(isSuper);
    if (isSuper) ShowSuper(box);
    if (!mIsNew) mNodeBottom->SetActive(!isSuper && mIsLock);
}

// Their number falls when he uses items that give points.
void VipActiveView::ShowMissingPoints() {
    const std::string missing = mIsLock ? MissingPoints(mLevelIndex) : "";
    mSuperMoreLabel->SetText(missing);
    if (!mIsNew) mMoreLabel->SetText(missing);
}

void VipActiveView::ShowSuper(const Ref<VipBoxInfo>& box) {
    mSuperVipState->SetText(Lang::GetString("Supervip_3", box->Level()));  // "Gift of VIP {0}"
    const auto show = [this, box](bool isTaken) {
        constexpr float cardSide = 90;
        mSuperReward->SetRewards(box->SuperRewards, cardSide);
        mSuperReward->SetGot(isTaken);
        ShowSuperButton(isTaken);
    };
    box->IsGetSuperReward.Subscribe({this, show}).AddTo(WhileBound());
}

void VipActiveView::ShowSuperButton(bool isTaken) {
    mSuperBtnConfirm->SetInteractable(mIsLock || !isTaken);
    if (mIsLock) {
        mSuperBtnConfirm->SetStyle(ButtonStyleEnum::LargeButtonNormalGreen);
        mSuperBtnConfirm->SetButtonText(Lang::GetString(Lang::GetMore));
    } else if (isTaken) {
        mSuperBtnConfirm->SetButtonText(Lang::GetString(101312));  // "Taken"
    } else {
        mSuperBtnConfirm->SetStyle(ButtonStyleEnum::LargeButtonNormalYellow);
        mSuperBtnConfirm->SetButtonText(Lang::GetString(Lang::Get));
    }
}

void VipActiveView::OnSuperConfirm() {
    if (mIsLock) return OnMorePoints();
    if (VipData().IsVipActive()) return VipData().CmdGetSVipReward(mLevelIndex + 1);
    UIManager::CreateCustomConfirmAlert(Lang::GetString(103053));  // "Your VIP isn't active. Use an item that..."
}

void VipActiveView::OnMorePoints() {
    Systems().Vip()->ShowUseToolView(EnumResItemType::ResItem_VipUpgradePoint);
    OnCloseAction();
}
