// The kinds of the alliance's boss. Each leads to its rewards.
#include "alliance/cooperation/tasks/AllianceTaskInfoViewII.h"
#include "alliance/war/WarViewParts.h"

namespace {
namespace BossList {

AllianceBossCtrl& Bosses() { return Alliances::System().BossCtrl; }

class AllianceBossNodeItem : public UIItem {
public:
    // The red dot is worked out only here. It changes when RefreshView builds the rows again, not
    // by itself.
    void Binding(const Ref<AllianceBossInfo>& boss) {
        mBoss = boss;
        mName->SetText(boss->BossName);
        Alliances::ShowIcon(mPicture, boss->Monster2DImgName);
        mRedDot->SetActive(Bosses().ShowAllianceNodeItemRedTip(boss->FormationType));
    }

private:
    void OnBind(Binder& node) override {
        // Reads mBoss at the time of the tap, so an item that is bound again opens the boss it now
        // shows.
        node("", [this] { AllianceTaskInfoViewII::Open(mBoss); });
        node("m_nameLabel1", mName)("m_layer3D", mPicture)("mNodeAllianceBOSSTip", mRedDot);
    }

    Ref<AllianceBossInfo> mBoss;
    Ref<StyledText> mName;
    Ref<AdvancedImage> mPicture;
    Ref<Node> mRedDot;
};

// A single table row that holds the items of all open kinds.
class AllianceBossCell : public UIItem {
public:
    void Binding(const RefList<AllianceBossInfo>& bosses) { ShowItems<AllianceBossNodeItem>(Root(), bosses); }
};

// The last kind isn't open everywhere.
RefList<AllianceBossInfo> OpenKinds() {
    // A copy of the list, so that erasing from it leaves the controller's BossList complete.
    RefList<AllianceBossInfo> kinds = Bosses().BossList;
    if (!Me().AllianceBossSwitch_Colossus)
        std::erase_if(kinds, [](const auto& boss) { return boss->FormationType == EnumAllianceBossType::Colossus; });
    return kinds;
}

std::string TaskText() {
    const Ref<AllianceTaskModel> task = Alliances::System().AllianceTaskController.TryGetAllianceBossTask();
    // It has a uuid once its reward can be claimed. Without such a task, it counts as done, too.
    const bool isDone = !task || !task->Uuid.empty() || task->IsRewarded() || task->IsComplete();
    // The two numbers are progress and goal: 0 of 1 while the task is open, 1 of 1 once it is
    // done.
    return Lang::GetString("alliance_boss_desc", int32_t{isDone}, 1);
}

class AllianceBossView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("allianceboss_title"));
    }
    void OnBind(Binder& node) override { node("m_listContainer", mBosses); }
    void OnInitializeComponent() override {
        // Shows what is already known, so the view isn't empty while the request runs. The
        // subscriptions come before the request, so its reply can't be missed.
        RefreshView();
        Bosses().BossDataChangeObservable.Subscribe({this, &AllianceBossView::RefreshView}).AddTo(Disposables());
        Alliances::System()
            .AllianceTaskController.TaskDataChangeObservable.ObserveChange()
            .Subscribe({this, &AllianceBossView::RefreshView})
            .AddTo(Disposables());
        // No callback is needed, as the reply notifies BossDataChangeObservable and so leads to
        // RefreshView. The view shows no rewards, so the kind doesn't matter here.
        Bosses().RequestAllianceBossInfo(nullptr, EnumAllianceBossType::None);
    }

    // Builds all rows anew on each change of the boss or of the tasks, so text, kinds and red dots
    // are renewed together.
    void RefreshView() {
        // Always open so far: its title doesn't fold it.
        const bool isOpen = Alliances::System().AllianceBossView_SelectIndex == 0;
        RowList rows;
        // The flag is captured by value, so the row's function doesn't depend on this call's
        // locals if the table runs it later.
        rows.Add<AllianceUnfoldingTitle>(
            [isOpen](AllianceUnfoldingTitle& row) { row.Binding(Lang::GetString("alliance_boss"), isOpen, {}); });
        if (isOpen) {
            rows.Add<AllianceUnfoldedTip>(TaskText());
            rows.Add<AllianceBossCell>(OpenKinds());
        }
        ShowRows(mBosses, rows);
    }

    Ref<TableView> mBosses;
};

}  // namespace BossList
}  // namespace

void AllianceSystem::ShowALlianceBossView() { Alliances::OpenView<BossList::AllianceBossView>(); }
