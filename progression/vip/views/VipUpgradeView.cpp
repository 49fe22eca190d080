#include "progression/vip/views/VipUpgradeView.h"

#include "engine/time/Timer.h"
#include "progression/vip/VipDataProvider.h"
#include "progression/vip/VipSpec.h"
#include "ui/ViewParts.h"

namespace {

struct VipUpgradeCellModel {
    std::string IconStr, NameStr, OldValueStr, NewValueStr;
};

std::vector<VipUpgradeCellModel> RaisedPrivileges(int32_t oldLevel, int32_t newLevel) {
    const auto before = VipSpec::GetVipActiveInfoDict(oldLevel - 1);  // by index: that of level 1 is 0
    std::vector<VipUpgradeCellModel> raised;
    for (const auto& [key, info] : VipSpec::GetVipActiveInfoDict(newLevel - 1))
        if (const int32_t old = before.Get(key).Value; old < info.Value)
            raised.push_back({std::string(info.Config->Pic), std::string(info.Config->Text),
                              VipSpec::GetVipItemValueStr(key, old), VipSpec::GetVipItemValueStr(key, info.Value)});
    return raised;
}

class VipUpgradeCell : public UIItem {
public:
    void Binding(const VipUpgradeCellModel& data) {
        mSprIcon->SetHotImageId(data.IconStr);
        mLbName->SetText(Lang::GetString(data.NameStr));
        mLtOldValue->SetText(data.OldValueStr);
        mLtNewValue->SetText(data.NewValueStr);
    }

private:
    void OnBind(Binder& node) override {
        node("SprIcon", mSprIcon)("LbName", mLbName)("LtOldValue", mLtOldValue)("LtNewValue", mLtNewValue);
    }

    Ref<UIHotImage> mSprIcon;
    Ref<StyledText> mLbName, mLtOldValue, mLtNewValue;
};

}  // namespace

VipUpgradeView::VipUpgradeView(bool isSuper) : mIsSuper(isSuper) {
    SetAsset(isSuper ? "vipsystem/prefab/vipsuperupgradeview.assetbundle"
                     : "vipsystem/prefab/vipupgradeview.assetbundle");
}

void VipUpgradeView::Open(bool isSuper, int32_t oldLevel, int32_t newLevel) {
    const Ref<VipUpgradeView> view = Make<VipUpgradeView>(isSuper);
    OpenAlert(view);
    view->SetData(oldLevel, newLevel);
}

void VipUpgradeView::OnBind(Binder& node) {
    node("Panel/Title/LbTitle", mLbTitle)("Panel/Inactive", mInactive)("Panel/UpgradeList", mUpgradeList);
    if (mIsSuper) node("Panel/Title/LbTitle1", mNewLevel);
    node("Panel/BtnConfirm", &VipUpgradeView::CloseAlert);
}

void VipUpgradeView::OnShow() {
    constexpr double shown = 4.5;
    const auto close = [this] {
        const Ptr<UIView> top = UIManager::AlertViewManager().VisibleTop();
        top == Alert() ? CloseAlert() : OnShow();  // he can't have read it below another window
    };
    mClosing = Timer::After(shown, {this, close});
}

void VipUpgradeView::OnHide() { mClosing.Dispose(); }

void VipUpgradeView::SetData(int32_t oldLevel, int32_t newLevel) {
    const auto text = [](int32_t level) { return Lang::GetString(Lang::Vip, level); };
    mLbTitle->SetText(mIsSuper ? std::to_string(oldLevel) : text(oldLevel) + "~" + text(newLevel));
    if (mIsSuper) mNewLevel->SetText(std::to_string(newLevel));
    mInactive->SetActive(!VipData().IsVipActive());
    ShowRows<VipUpgradeCell>(mUpgradeList, RaisedPrivileges(oldLevel, newLevel));
}
