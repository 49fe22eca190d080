#pragma once
// The player chooses who fights, then the battle begins.

#include "ui/bars/UIActionBarBaseView.h"

class CrazyRobot3DView;
class HeroBehaviorRtsDataProvider;
class HeroCardInfo;
class RTSTroopsLineup;
struct RTSTroopsCellModel;

struct RTSTroopsViewMessage_ClickTroop {};  // the attackers' groups are set; the battle is prepared next

class RTSTroopsView : public UIActionBarBaseView {
public:
    RTSTroopsView();
    ~RTSTroopsView() override;
    // If a battle consists of several fights, the opener sends the groups itself.
    static Ref<RTSTroopsView> Open(Callback<> onClickTroop = nullptr);
    static void OpenForWorldBoss();  // if he has to wait for his next attack, it offers to skip the wait instead

    void AutoAttack() { OnClickTroops(); }  // nobody calls it yet
    void OnUnloaded() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;

    void ShowPower(const std::string& helpTips);
    void RefreshHeroView();
    void OnPlace(Ptr<HeroCardInfo> seated, bool isHelpCell);
    void OnConfirmHero(std::vector<std::string>& uuids, Ptr<HeroCardInfo> old, Ptr<HeroCardInfo> chosen);
    void OnDemountHero(std::vector<std::string>& uuids, Ptr<HeroCardInfo> hero);
    void FindFinger(const std::vector<RTSTroopsCellModel>& cells);
    void RemoveFinger();  // from now on, too
    void OnClickRobot();
    void SetRobot(const std::string& id);
    void RefreshCrazyRobotView();
    void OnClickTroops();
    void AskForStrikeBack();

    const std::unique_ptr<RTSTroopsLineup> mLineup;
    Ref<HeroBehaviorRtsDataProvider> mOwnProvider, mHelpProvider;
    Callback<> mSendTroops;
    std::string mFingerKey;   // of the place at which the hand points
    int32_t mFingerRow = -1;  // -1: nowhere

    Ref<Node> mPowerPart, mPowerHelpButton, mRobotButton, mAddRobotMark, mChangeRobotMark;
    Ref<StyledText> mPower, mRobotName;
    Ref<StyledButton> mAttackButton;
    Ref<CrazyRobot3DView> mRobotView;
    Ref<TableView> mPlaces;
};
