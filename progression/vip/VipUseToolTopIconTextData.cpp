/*
 * Keeps the line of text over the VIP items up to date. Each class sets its type and title when it
 * is made; RegiestUI then subscribes to one value of the VIP data and hands the subscription to
 * the UI container's disposables.
 */
#include "progression/vip/VipUseToolTopIconTextData.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "progression/vip/VipDataProvider.h"

VipUseToolTopIconTextData::VipUseToolTopIconTextData() {
    EType = E_UseToolTopIconTextType::VipUpgrade;
    TitleName = Lang::GetString("btn_add_vip_point_title");
}

void VipUseToolTopIconTextData::RegiestUI(UIContainer& ui, Callback<std::string> onText) {
    // "VIP points: "
    const auto show = [onText](int64_t points) { onText(Lang::GetString(162587) + NumberText(points, "N0")); };
    VipData().VipPoints.Subscribe({this, show}).AddTo(ui.Disposables());
}

VipUseToolActiveData::VipUseToolActiveData() {
    EType = E_UseToolTopIconTextType::VipActive;
    TitleName = Lang::GetString("btn_active_vip_title");
}

void VipUseToolActiveData::RegiestUI(UIContainer& ui, Callback<std::string> onText) {
    const auto show = [onText](int64_t left) {
        const std::string time = TimeSpec::SecondsToTimeString(static_cast<int32_t>(left));
        // The value counts seconds. When none are left the line is empty, instead of showing a
        // time of zero.
        onText(left > 0 ? Lang::GetString(Lang::TimeLeft, time) : "");
    };
    VipData().VipLeftTimeSeconds.Subscribe({this, show}).AddTo(ui.Disposables());
}
