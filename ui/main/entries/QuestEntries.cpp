#include "city/buildings/BuildingSystem.h"
#include "engine/anim/Animator.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/QuestGoSpec.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"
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
        if (Systems().Session()->User().IsSinglePVP())
            return void(UIManager::CreateConfirmAlert(Lang::GetString("E17003")));
        Systems().Quest()->ShowTaskEntranceView();
        QuestJumperController::Report(GuideHandType);
    }
};

class UIMissionItem : public MainEntryItem {
public:
    UIMissionItem() : MainEntryItem(Everywhere()) {}
    bool VisibleCondition() const override { return bool(Systems().Quest()); }

private:
    void OnPress() override { Systems().Quest()->ShowTaskEntranceView(); }
};

// The quest bar: the chapter with its progress, or else the quest that is recommended.
class UITaskDesItem : public IMainUIProperty {
public:
    UITaskDesItem() : IMainUIProperty(AtHome()) { SetAsset("uimain"); }

    bool VisibleCondition() const override {
        Ptr<TDSystem> towers = Systems().TDSys();
        const int32_t needed = Systems().Player()->DataConfig.Switch.ClientSwitches.TDTaskUnlockLevel;
        return Systems().Quest() && (towers ? towers->BattleDataManager->MaxStage() : 0) >= needed;
    }

private:
    static QuestSystem& Quests() { return *Systems().Quest(); }

    static bool HasChapter() {
        return Quests().ChapterQuestController.CurrentChapterConfig &&
               !Quests().ChapterQuestController.IsChapterTaskLocked();
    }

    static Ref<QuestModel> RecommendedQuest() {
        const Ref<QuestModel> quest = Quests().QuestDataController.GetRecommendQuestModel();
        return quest ? quest : Quests().QuestDataController.GetNNormalQuestModel();
    }

    void OnBind(Binder& node) override {
        node("questNormalBg", _questNormalBg, &UITaskDesItem::OnClick);
        node("questCompleteBg", _questCompleteBg, &UITaskDesItem::OnClick);
        node("touchNode", _touchNode, &UITaskDesItem::OnClick);
        node("name", _name);
    }

    void OnInitGuideObjIdentify() override { Guide.AddIdentify(_questCompleteBg, {123}); }

    void OnInitializeComponent() override {
        if (!Systems().Quest()) return;
        mGuideHand = AddSubitemToNode<GuideHand>(_touchNode);
        mGuideHand->Hide();
        const auto show = [this] { HasChapter() ? UpdateChapterTask() : UpdateRecommendTask(); };
        Quests().ChapterQuestController.DataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
        Quests().QuestDataController.mcurrentQuestModelsObservable.Subscribe({this, show}).AddTo(Disposables());
        Quests().QuestDataController.mQuestModelRewardObservable.Subscribe({this, show}).AddTo(Disposables());
        Timer::Every(1, {this, [this] { mGuideHand->SetActive(CheckGuideHand()); }}).AddTo(Disposables());
        InputFilterProperty& input = LayerFinderProperty<UIViewLayer>::TryFindLayer()->Inputfilter();
        input.ClickNum.Subscribe({this, [this] { mCheckGuideHandNums = 0; }}).AddTo(Disposables());
    }

    void UpdateRecommendTask() {
        if (const Ref<QuestModel> quest = RecommendedQuest())
            ShowTask(quest->GetName(), quest->State == QuestState::COMPLETE);
    }

    void UpdateChapterTask() {
        const auto& chapter = Quests().ChapterQuestController;
        const RefList<QuestModel> quests = chapter.QuestModels();
        const auto count = [&](QuestState state) {
            return std::ranges::count(quests, state, [](auto& each) { return each->State; });
        };
        const auto claimable = count(QuestState::COMPLETE);
        ShowTask(
            Format("[{0}]{1}({2}/{3})", Format(Lang::GetString("chapter_task_title"), chapter.GetCurrentDisplayID()),
                   Lang::GetString(chapter.CurrentChapterConfig->Name), claimable + count(QuestState::REWARD),
                   quests.size()),
            claimable > 0);
    }

    void ShowTask(const std::string& name, bool complete) {
        _name->SetText(name);
        mComplete = complete;
        _questCompleteBg->SetActive(complete);
        _questNormalBg->SetActive(!complete);
        mGuideHand->SetActive(complete && CheckGuideHand());
    }

    void OnClick() { HasChapter() ? ShowChapterTaskView() : GoToRecommendTask(); }

    void GoToRecommendTask() {
        const Ref<QuestModel> quest = RecommendedQuest();
        if (!quest) return;
        if (quest->State == QuestState::COMPLETE)
            Quests().QuestDataController.SendQuestRewardCommand(
                quest, {this, [this] { Root()->Get<Animator>()->SetTrigger("ClickReward"); }});
        else if (const std::optional<QuestJumper> jumper = QuestGoSpec::GetQuestJumper(*quest))
            jumper->Goto();
    }

    // A chapter introduces itself the first time.
    void ShowChapterTaskView() {
        const std::string key =
            Format("FirstClick_ChapterTask_{0}", Quests().ChapterQuestController.GetCurrentDisplayID());
        if (!UserDefaultSecured::HasKeyWithUserId(key) && !GuideProvider::IsInTutorial())
            return ChapterTaskAniView::Open();
        Quests().ShowChapterTaskView();
        mGuideHand->Hide();
    }

    // It points a beginner at a reward, and at the bar itself once he has done nothing for five seconds.
    bool CheckGuideHand() {
        ++mCheckGuideHandNums;
        Ptr<TDSystem> towers = Systems().TDSys();
        if (GuideProvider::IsInTutorial() || !towers || !towers->IsUnlockHome()) return false;
        const int32_t level = Systems().Building()->DataProvider().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
        Ptr<QuestJumperController> jumps = QuestJumperController::Current();
        if (level < 1 || level > 4 || (jumps && jumps->RunningJumper)) return false;
        if (auto top = UIManager::Instance().GetTopActionBarView(); top && top->GetAccompanyingAlertCount() > 0)
            return false;
        return mComplete || (mCheckGuideHandNums >= 5 && level <= 3);
    }

    Ref<Node> _questNormalBg, _questCompleteBg, _touchNode;
    Ref<StyledText> _name;
    Ref<GuideHand> mGuideHand;
    int32_t mCheckGuideHandNums = 0;
    bool mComplete = false;
};

}  // namespace

void RegisterQuestEntries(UIMainItemCreater& creater) {
    creater.RegisterItemType<UITaskItem>(EnumUIMainFragment::Task);
    creater.RegisterItemType<UIMissionItem>(EnumUIMainFragment::Mission);
    creater.RegisterItemType<UITaskDesItem>(EnumUIMainFragment::QuestChapter);
}
