/*
 * Opens an alert that lists the privileges whose values grow between two VIP levels, with the old
 * and the new value of each. Open passes the window to OpenAlert first and fills in the levels
 * after it, as ShowLevels writes to nodes that OnBind has to find before. A timer started on show
 * closes the window, and hiding it disposes of that timer.
 */
#include "progression/vip/views/VipUpgradeView.h"

#include "engine/time/Timer.h"
#include "progression/vip/VipDataProvider.h"
#include "progression/vip/VipSpec.h"
#include "ui/ViewParts.h"

namespace {

struct VipUpgradeCellModel {
    std::string IconStr, NameStr, OldValueStr, NewValueStr;
};

// Only the new level's privileges are visited: one that rises from 10 to 15 gets a row, one that
// stays at 10 gets none, nor does one that only the old level has.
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
        mIcon->SetHotImageId(data.IconStr);
        // The name is still a language key at this point, while both values have been made into
        // text by RaisedPrivileges.
        mName->SetText(Lang::GetString(data.NameStr));
        mOldValue->SetText(data.OldValueStr);
        mNewValue->SetText(data.NewValueStr);
    }

private:
    void OnBind(Binder& node) override {
        node("SprIcon", mIcon)("LbName", mName)("LtOldValue", mOldValue)("LtNewValue", mNewValue);
    }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mOldValue, mNewValue;
};

}  // namespace

VipUpgradeView::VipUpgradeView(bool isSuper) : mIsSuper(isSuper) {
    SetAsset(isSuper ? "vipsystem/prefab/vipsuperupgradeview.assetbundle"
                     : "vipsystem/prefab/vipupgradeview.assetbundle");
}

void VipUpgradeView::Open(bool isSuper, int32_t oldLevel, int32_t newLevel) {
    const Ref<VipUpgradeView> view = Make<VipUpgradeView>(isSuper);
    OpenAlert(view);
    view->ShowLevels(oldLevel, newLevel);
}

void VipUpgradeView::OnBind(Binder& node) {
    node("Panel/Title/LbTitle", mTitle)("Panel/Inactive", mInactive)("Panel/UpgradeList", mRaised);
    // Stays unbound in the other form, so any use of mNewLevel needs the same test.
    if (mIsSuper) node("Panel/Title/LbTitle1", mNewLevel);
    node("Panel/BtnConfirm", &VipUpgradeView::CloseAlert);
}

void VipUpgradeView::OnShow() {
    constexpr double secondsShown = 4.5;
    const auto close = [this] {
        if (UIManager::AlertViewManager().VisibleTop() == Alert())
            CloseAlert();
        else
            OnShow();  // he can't have read it below another window
    };
    // Replaces the timer that has just run out: a covered window is looked at again after 9 and
    // 13.5 seconds.
    mCloseTimer = Timer::After(secondsShown, {this, close});
}

// Otherwise a timer still pending after the button was used could find the window not on top and
// start itself again.
void VipUpgradeView::OnHide() { mCloseTimer.Dispose(); }

void VipUpgradeView::ShowLevels(int32_t oldLevel, int32_t newLevel) {
    const auto text = [](int32_t level) { return Lang::GetString(Lang::Vip, level); };
    // The super form has a label for each level and shows bare numbers; the other joins two
    // translated level names in one title.
    mTitle->SetText(mIsSuper ? std::to_string(oldLevel) : text(oldLevel) + "~" + text(newLevel));
    if (mIsSuper) mNewLevel->SetText(std::to_string(newLevel));
    mInactive->SetActive(!VipData().IsVipActive());
    ShowRows<VipUpgradeCell>(mRaised, RaisedPrivileges(oldLevel, newLevel));
}
