/*
 * Defines the main screen's entries for quests and registers them by fragment. Two of them are
 * buttons to the same entrance view and share their visibility and reward count through a common
 * base; the third is a bar that depends on tower defence progress as well. The classes are in an
 * unnamed namespace, so other files reach them only through the registration at the end.
 */
#include "config/types/GuideTarget.h"
#include "login/session/AwayRefusals.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestBar.h"
#include "progression/tutorial/QuestJumperController.h"
#include "settings/PreferenceTypes.h"
#include "towerdefence/TDSystem.h"
#include "ui/ViewParts.h"
#include "ui/main/IMainUIProperty.h"
#include "ui/main/entries/MainEntries.h"

namespace {

// Opens the list of quests; a number says how many rewards wait.
class QuestEntry : public MainEntryItem {
protected:
    using MainEntryItem::MainEntryItem;
    bool VisibleCondition() const override { return bool(Systems().Quest()); }
    // The place is a parameter because the count sits under a different node in each prefab.
    // Without quests or their red dot data the count is left untouched.
    void ShowWaiting(const char* place) {
        if (Ptr<QuestSystem> quests = Systems().Quest(); quests && quests->RedDotInfo)
            ShowCount(place, quests->RedDotInfo->UIMainTargetRedDotNumber);
    }
};

class UITaskItem : public QuestEntry {
public:
    UITaskItem() : QuestEntry(AtHome(), QuestJumperPlayerEvent::UIMain_DailyTask) {}

private:
    void OnInitializeComponent() override { ShowWaiting("m_TargetRedDotNode"); }
    void OnPress() override {
        // Comes first, so a refused press neither opens the view nor is reported to the guide.
        if (IsRefusedInSinglePVP()) return;
        Systems().Quest()->ShowTaskEntranceView();
        QuestJumperController::Report(GuideHandType);
    }
};

class UIMissionItem : public QuestEntry {
public:
    UIMissionItem() : QuestEntry(Everywhere()) {}

private:
    void OnInitializeComponent() override { ShowWaiting("mNumber"); }
    void OnPress() override { Systems().Quest()->ShowTaskEntranceView(); }
};

class UITaskDesItem : public QuestBar {
public:
    bool VisibleCondition() const override {
        Ptr<TDSystem> towers = Systems().TDSys();
        const int32_t needed = Tuning().Switch.ClientSwitches.TDTaskUnlockLevel;
        // Without the tower system the stage counts as 0. If level 5 is needed, a highest stage of
        // 5 shows the bar and 4 hides it.
        return Systems().Quest() && GetPreferValue(EnumUserPreference::QuestTip) &&
               (towers ? towers->BattleDataManager->MaxStage() : 0) >= needed;
    }

private:
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mDoneBackground, {Idientify_Index_Enum::Uitaskdesitem_5010});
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
