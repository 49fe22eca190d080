#pragma once
// The base of all panels for a research. It has no model: derived classes fill it, set its state, and handle its
// buttons.

#include "ui/alerts/UIAlertBody.h"
#include "ui/style/UIControlUtilitys.h"

class Graphic;
class IUpgradeConditionItemAdapter;

class ScienceUpView : public UIAlertBody {
public:
    // Bits that can be combined: SetWidgetActive(EnumWidget::CenterNode | EnumWidget::BtnNode, false).
    struct EnumWidget {
        enum : uint32_t {
            CenterNode = 1 << 1,
            NodeUnEnable = 1 << 2,
            ProgressNode = 1 << 3,
            NodeList = 1 << 4,
            TimeCompareNode = 1 << 5,
            BtnNode = 1 << 10,
            InstantBtn = 1 << 11,
            ResearchBtn = 1 << 12,
            SpeedcardBtn = 1 << 13,
            ScienceMaxLvLabel = 1 << 14,  // in the middle
            MaxLeveLabel = 1 << 15,       // among the buttons
            BtnNodeBG = 1 << 16,
            Btn_Layout = 1 << 17,
            Free = 1 << 18,
            AllCenterPanel = NodeUnEnable | ProgressNode | NodeList | TimeCompareNode,
            AllBtn = InstantBtn | ResearchBtn | SpeedcardBtn | MaxLeveLabel | BtnNodeBG | Free
        };
    };
    struct EnumButton {
        enum : uint32_t { InstantBtn = 2, ResearchBtn = 4 };
    };
    struct EnumGraphic {  // now only the icon is ever grey
        enum : uint32_t {
            mTitle = 1 << 1,
            mIcon = 1 << 2,
            mDesc = 1 << 4,
            mCurDesc = 1 << 5,
            mCurValue = 1 << 6,
            mNextDesc = 1 << 7,
            mNextValue = 1 << 8,
            mTime = 1 << 9,
            mOldTimeValue = 1 << 10,
            mNewTimeValue = 1 << 11
        };
    };
    enum class EnumShowType {
        None = 0,
        MaxLv,  // looks like ScienceMaxLv; not used now
        ScienceMaxLv,
        Researching,  // the derived class shows the buttons
        CantResearch,
        Free,                   // he can research, and to end it at once costs nothing
        PrecisionCantResearch,  // precision researches cost points, and always end at once
        PrecisionResearch,
        Other  // he can research, and to end it at once costs gold
    };

    ScienceUpView() { SetAsset("sciencemainview/prefab/scienceupview.assetbundle"); }

    // Call this first, as it also sets what is grey and disabled; then set what differs.
    void UpdateShowType(EnumShowType showType);
    void SetWidgetActive(uint32_t widgets, bool active);
    void SetGrayForUI(uint32_t graphics, bool gray);
    void SetBtnInteractable(uint32_t buttons, bool active);
    void SetBtnLabelText(uint32_t buttons, const std::string& text);
    void SetBtnStyle(uint32_t buttons, ButtonStyleEnum style);

    // ---- the price on the instant button ----
    void SetIconNumBtnNumText(const std::string& text);
    void SetIconNumBtnIcon(const std::string& iconRes);  // empty: no change
    void SetBtnNumberLabelColor(EnumTextStyleColorOverride color);

    void ShowConditions(const RefList<IUpgradeConditionItemAdapter>& rows);

protected:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    virtual void OnClickInstantBtn() {}
    virtual void OnClickFreeBtn() {}
    virtual void OnClickResearchBtn() {}
    virtual void OnClickSpeedcardBtn() {}
    virtual void OnClickMoreInfoBtn() {}

    Ref<StyledText> mTitleText, mIconTipsText, mDescriptionText, mCurrentDescriptionText, mCurrentValueText,
        mNextDescriptionText, mNextValueText;
    Ref<StyledText> mTimeText, mOldTimeValueText, mNewTimeValueText;
    Ref<UIHotImage> mIcon;
    Ref<Slider> mTimeBar;
    Ref<StyledButton> mSpeedUpButton;

private:
    std::vector<std::pair<uint32_t, Ref<Node>>> mWidgets;
    Ref<TableView> mConditions;
    Ref<IconNumberButton> mInstantButton;
    Ref<StyledButton> mResearchButton;
};
