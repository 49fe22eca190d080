#include "config/types/GuideTarget.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestBar.h"
#include "progression/tutorial/QuestJumperController.h"
#include "settings/UserPreferences.h"
#include "towerdefence/TDSystem.h"
#include "ui/ViewParts.h"
#include "ui/main/IMainUIProperty.h"
#include "ui/main/entries/MainEntries.h"

namespace {

class UITaskItem : public MainEntryItem {
public:
    UITaskItem() : MainEntryItem(AtHome(), QuestJumperPlayerEvent::UIMain_DailyTask) {}
    bool VisibleCondition() const override { return bool(Systems().Quest()); }

private:
    void OnInitializeComponent() override {
        if (Ptr<QuestSystem> quests = Systems().Quest(); quests && quests->RedDotInfo)
            ShowCount("m_TargetRedDotNode", quests->RedDotInfo->UIMainTargetRedDotNumber);
    }

    void OnPress() override {
        if (IsRefusedInSinglePVP()) return;
        Systems().Quest()->ShowTaskEntranceView();
        QuestJumperController::Report(GuideHandType);
    }
};

class UIMissionItem : public MainEntryItem {
public:
    UIMissionItem() : MainEntryItem(Everywhere()) {}
    bool VisibleCondition() const override { return bool(Systems().Quest()); }

private:
    void OnInitializeComponent() override {
        if (Ptr<QuestSystem> quests = Systems().Quest(); quests && quests->RedDotInfo)
            ShowCount("mNumber", quests->RedDotInfo->UIMainTargetRedDotNumber);
    }
    // Intended: unlike the button at home, it also opens during a war of single players.
    void OnPress() override { Systems().Quest()->ShowTaskEntranceView(); }
};

class UITaskDesItem : public QuestBar {
public:
    UITaskDesItem() { SetAsset("uimain"); }

    bool VisibleCondition() const override {
        Ptr<TDSystem> towers = Systems().TDSys();
        const int32_t needed = Systems().Player()->DataConfig.Switch.ClientSwitches.TDTaskUnlockLevel;
        return Systems().Quest() && GetPreferValue(EnumUserPreference::QuestTip) &&
               (towers ? towers->BattleDataManager->MaxStage() : 0) >= needed;
    }

private:
    void OnInitGuideObjIdentify() override {
        Guide.AddIdentify(_questCompleteBg, {Idientify_Index_Enum::Uitaskdesitem_5010});
    }
    bool MayPoint() const override { return Systems().TDSys() && Systems().TDSys()->IsUnlockHome(); }
};

}  // namespace

void RegisterQuestEntries(UIMainItemCreater& creater) {
    creater.RegisterItemType<UITaskItem>(EnumUIMainFragment::Task);
    creater.RegisterItemType<UIMissionItem>(EnumUIMainFragment::Mission);
    creater.RegisterItemType<UITaskDesItem>(EnumUIMainFragment::QuestChapter);
    creater.RegisterItemType<ChapterTaskUnlockUIMainItem>(EnumUIMainFragment::QuestUnlockItem);
}
