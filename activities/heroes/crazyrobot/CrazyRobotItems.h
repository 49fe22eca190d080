#pragma once
// The parts of the robots' windows.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/cells/InfoDetailCell.h"

namespace CrazyRobot {

// An effect now and after the next step; red if he doesn't have it yet.
struct CrazyRobotBuffModel : InfoDetailsInfo, IDetailsTwoValue, IDetailsDyncIconSize, IDetailsDefaultTextureBG {
    CrazyRobotBuffModel(GameEffect id, float value, float next, float ratio, bool active)
        : Id(id), Value(value), nextValue(next), Ratio(ratio), Active(active) {}

    GameEffect Id;
    float Value, nextValue;
    float Ratio;  // as sent; shown nowhere
    bool Active;
    Vector2 IconSize{30, 30};

    std::string GetDetailsStr() const override;
    std::string GetFirValue() const override;
    std::string GetSecValue() const override;
    std::string GetIconStr() const override;
    Vector2 GetIconSize() const override { return IconSize; }
};

// The row of an effect. It ends with a cross while the effect isn't active, and with a question mark if the lord's page
// explains it.
class CrazyRobotBuffCell : public InfoDetailCell, public IDetailsAppendItem {
public:
    static void ShowAll(UIContainer& owner, Ptr<Node> column, const RefList<CrazyRobotBuffModel>& rows);

private:
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override;

    bool mHasHelpColumn = false;
};

// An effect of a weapon: square for the city, round for battles.
class GameEffectCard : public UIItem {
public:
    void SetData(const CrazyRobotWeaponEffectModel& effect, Callback<> onClick);
    void SetLocked();

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ref<Node> mLock, mOtherEffectFrame, mBattleEffectFrame, mValuePart;
    Ref<StyledText> mEffectValue;
    Callback<> mOnClick;
};

class CrazyRobotRTSSkillCell : public UIItem {
public:
    // While it is locked, its card says where it comes from: the first (0) with the robot, the next with its refit.
    void SetData(int32_t skillId, int32_t index, bool active);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mCardPlace;
    Ref<StyledText> mName, mDescription;
};

// A text with one button that closes it.
class InfoDialog : public UIAlertBody {
public:
    void SetData(const std::string& title, const std::string& content, const std::string& button);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mContent;
    Ref<StyledButton> mCloseButton;
};

// What his robots give his alliance, and the total of all members' robots.
class CrazyRobotBuffInfoView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<Node> mEmptyHint, mOwnBuffs, mAllianceBuffs;
};

}  // namespace CrazyRobot
