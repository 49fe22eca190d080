/*
 * Binds the nodes of a research panel and turns one show type into visible widgets, a grey or
 * coloured icon and usable or locked buttons. OnBind pairs a bit with each node that can be
 * switched, and SetWidgetActive later walks the same pairs, so one mask can switch several nodes.
 * UpdateShowType builds on that and on the grey and button setters, while clicks go to virtual
 * methods for derived panels. The setters use the bound controls without checks, so binding must
 * come first.
 */
#include "city/research/views/ScienceUpView.h"

#include "config/types/GuideTarget.h"
#include "ui/ViewParts.h"
#include "ui/cells/CommonUpgradeCellItem.h"
#include "ui/effects/ImageExtension.h"

void ScienceUpView::OnBind(Binder& node) {
    using W = EnumWidget;
    // Several of these nodes are bound a second time below as controls. The progress node, for
    // example, is a plain node here for showing and hiding, and also the slider mTimeBar.
    constexpr std::pair<uint32_t, const char*> widgets[] = {
        {W::CenterNode, "Content/ContentNode"},
        {W::NodeUnEnable, "Content/ContentNode/NodeUnEnable"},
        {W::ProgressNode, "Content/ContentNode/mProgressNode"},
        {W::NodeList, "Content/ContentNode/mNodeList"},
        {W::TimeCompareNode, "Content/ContentNode/mTimeCompareNode"},
        {W::ScienceMaxLvLabel, "Content/ContentNode/m_science_max"},
        {W::BtnNode, "Content/m_btnNode"},
        {W::BtnNodeBG, "Content/m_btnNode/BtnNodeBG"},
        {W::MaxLeveLabel, "Content/m_btnNode/m_maxMsgLabel"},
        {W::Btn_Layout, "Content/m_btnNode/btn_layout"},
        {W::Free, "Content/m_btnNode/btn_layout/m_freeBtn"},
        {W::InstantBtn, "Content/m_btnNode/btn_layout/m_instantBtn"},
        {W::ResearchBtn, "Content/m_btnNode/btn_layout/m_upBtn"},
        {W::SpeedcardBtn, "Content/m_btnNode/btn_layout/m_speedcardBtn"},
    };
    // node gets a reference to the new element in mWidgets. It is good only until the next
    // emplace_back, which may move the elements, so it must be used within this call.
    for (const auto& [bit, path] : widgets) node(path, mWidgets.emplace_back(bit, nullptr).second);

    node("Title/txt_Title", mTitleText);
    node("Content/ScienceInfo/CCNode/science_icon", mIcon);
    node("Content/ScienceInfo/CCNode/m_barLabel", mIconTipsText);
    node("Content/ScienceInfo/Texts/m_desLabel", mDescriptionText);
    node("Content/ScienceInfo/Texts/m_curNode/m_curLabel", mCurrentDescriptionText);
    node("Content/ScienceInfo/Texts/m_curNode/m_curNumLabel", mCurrentValueText);
    node("Content/ScienceInfo/Texts/m_nextNode/m_nextLabel", mNextDescriptionText);
    node("Content/ScienceInfo/Texts/m_nextNode/m_nextNumLabel", mNextValueText);
    // The lambdas call virtual methods, so a click reaches the override of the derived panel.
    // Without one the empty base version runs and nothing happens.
    node("Content/ScienceInfo/mMoreInfoBtn", [this] { OnClickMoreInfoBtn(); });
    node("Content/ContentNode/mProgressNode", mTimeBar);
    node("Content/ContentNode/mProgressNode/m_timeLabel", mTimeText);
    node("Content/ContentNode/mNodeList/m_infoList", mConditions);
    node("Content/ContentNode/mTimeCompareNode/mTimeOldValue", mOldTimeValueText);
    node("Content/ContentNode/mTimeCompareNode/mTimeNewValue", mNewTimeValueText);
    node("Content/m_btnNode/btn_layout/m_freeBtn", [this] { OnClickFreeBtn(); });
    node("Content/m_btnNode/btn_layout/m_instantBtn", mInstantButton, [this] { OnClickInstantBtn(); });
    node("Content/m_btnNode/btn_layout/m_upBtn", mResearchButton, [this] { OnClickResearchBtn(); });
    node("Content/m_btnNode/btn_layout/m_speedcardBtn", mSpeedUpButton, [this] { OnClickSpeedcardBtn(); });
}

void ScienceUpView::OnInitGuideObjIdentify() {
    // Needs mResearchButton, so this may run only after OnBind.
    mGuide.AddIdentify(mResearchButton->GetNode(), {Idientify_Index_Enum::Scienceupview_10120400});
}

// Looks the state up in a table, hides the ruled widgets it doesn't list and then shows those it
// lists. None has no entry, so it changes nothing.
void ScienceUpView::UpdateShowType(EnumShowType showType) {
    using enum EnumShowType;
    using W = EnumWidget;
    constexpr uint32_t row = W::BtnNode | W::BtnNodeBG | W::Btn_Layout, offer = row | W::NodeList;
    // Each state shows or hides these. The others stay as they are.
    constexpr uint32_t ruled =
        row | W::ProgressNode | W::NodeList | W::TimeCompareNode | W::ScienceMaxLvLabel | W::AllBtn;
    // SpeedcardBtn and MaxLeveLabel are ruled through AllBtn but listed by no state, so each state
    // here hides them. A panel that wants one must turn it on after UpdateShowType.
    constexpr std::pair<EnumShowType, uint32_t> states[] = {
        {MaxLv, W::ScienceMaxLvLabel},
        {ScienceMaxLv, W::ScienceMaxLvLabel},
        {Researching, row | W::ProgressNode},
        {CantResearch, offer | W::InstantBtn | W::ResearchBtn},
        {Free, offer | W::TimeCompareNode | W::Free | W::ResearchBtn},
        {PrecisionCantResearch, offer | W::InstantBtn},
        {PrecisionResearch, offer | W::InstantBtn},
        {Other, offer | W::TimeCompareNode | W::InstantBtn | W::ResearchBtn},
    };
    for (const auto& [type, shown] : states) {
        if (type != showType) continue;
        SetWidgetActive(ruled & ~shown, false);
        SetWidgetActive(shown, true);
        // Both buttons are set even if the state hides them, so no lock is left over: going from
        // CantResearch to Free colours the icon and makes the buttons usable again.
        const bool isLocked = type == CantResearch || type == PrecisionCantResearch;
        SetGrayForUI(EnumGraphic::mIcon, isLocked);
        SetBtnInteractable(EnumButton::InstantBtn | EnumButton::ResearchBtn, !isLocked);
    }
}

void ScienceUpView::SetWidgetActive(uint32_t widgets, bool active) {
    for (const auto& [bit, widget] : mWidgets)
        if (widgets & bit) widget->SetActive(active);
}

void ScienceUpView::SetGrayForUI(uint32_t graphics, bool gray) {
    using G = EnumGraphic;
    // The pairs hold controls that exist only once bound, so this table can't be constexpr like
    // the ones above.
    const std::pair<uint32_t, Ptr<Graphic>> parts[] = {
        {G::mTitle, mTitleText},
        {G::mIcon, mIcon},
        {G::mDesc, mDescriptionText},
        {G::mCurDesc, mCurrentDescriptionText},
        {G::mCurValue, mCurrentValueText},
        {G::mNextDesc, mNextDescriptionText},
        {G::mNextValue, mNextValueText},
        {G::mTime, mTimeText},
        {G::mOldTimeValue, mOldTimeValueText},
        {G::mNewTimeValue, mNewTimeValueText},
    };
    for (const auto& [bit, part] : parts)
        if (graphics & bit) ImageExtension::SetGrayForUI(part, gray);
}

void ScienceUpView::SetBtnInteractable(uint32_t buttons, bool active) {
    if (buttons & EnumButton::InstantBtn) mInstantButton->SetInteractable(active);
    if (buttons & EnumButton::ResearchBtn) mResearchButton->SetInteractable(active);
}

// The buttons have different types, so each needs its own setter. The price on the instant button
// is set apart from this, by SetIconNumBtnNumText.
void ScienceUpView::SetBtnLabelText(uint32_t buttons, const std::string& text) {
    if (buttons & EnumButton::InstantBtn) mInstantButton->SetButtonLabelString(text);
    if (buttons & EnumButton::ResearchBtn) mResearchButton->SetButtonText(text);
}

void ScienceUpView::SetBtnStyle(uint32_t buttons, ButtonStyleEnum style) {
    if (buttons & EnumButton::InstantBtn) mInstantButton->SetButtonStyle(style);
    if (buttons & EnumButton::ResearchBtn) mResearchButton->SetStyle(style);
}

void ScienceUpView::SetIconNumBtnNumText(const std::string& text) { mInstantButton->SetNumberText(text); }

void ScienceUpView::SetIconNumBtnIcon(const std::string& iconRes) {
    if (!iconRes.empty()) mInstantButton->SetSpriteName(iconRes);
}

void ScienceUpView::SetBtnNumberLabelColor(EnumTextStyleColorOverride color) {
    mInstantButton->SetNumberTextColorOverride(color);
}

void ScienceUpView::ShowConditions(const RefList<IUpgradeConditionItemAdapter>& rows) {
    // The list lies under the NodeList widget, so its rows can be seen only in states that show
    // NodeList.
    ShowRows<CommonUpgradeCellItem>(mConditions, rows);
}
