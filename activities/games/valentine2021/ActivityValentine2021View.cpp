#include "activities/games/valentine2021/ActivityValentine2021View.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/BarFill.h"

namespace Valentine2021 {

// ---- the page ----

ActivityValentine2021View::ActivityValentine2021View() : mActivity(GetActivity<ActivityValentine2021>()) {}

void ActivityValentine2021View::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTabs)("mFactory", mFactory)("mTableNode", mTasks);
}

void ActivityValentine2021View::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<Valentine2021QuestModel>({mActivity, &ActivityValentine2021::SendTaskGetReward}));
    mTabs->InitTabs({Lang::GetString("valentine2021_factory"), Lang::GetString("valentine2021_quests")});
    mTabs->onTabChanged.AddListener({this, &ActivityValentine2021View::ShowTab});
    mActivity->TabAsked.Subscribe({this, [this](int32_t tab) { mTabs->Select(tab); }}).AddTo(Disposables());
    mActivity->MainViewChanged.Subscribe({this, &ActivityValentine2021View::RefreshView}).AddTo(Disposables());
    ShowTab(FactoryTab);
}

void ActivityValentine2021View::ShowTab(int32_t tab) {
    mFactory->SetActive(tab == FactoryTab);
    mTasks->SetActive(tab == QuestsTab);
    if (tab == FactoryTab)
        mActivity->SendValentineCommand();
    else
        mActivity->SendGetTaskInfo();
}

void ActivityValentine2021View::RefreshView() {
    mTabs->SetRedPoint(QuestsTab, mTabs->SelectedIndex() != QuestsTab && mActivity->Info.Bulb.Value());
    if (mTabs->SelectedIndex() == QuestsTab) return mTasks->ShowTasks(mActivity->ModelQuests);
    RemoveSubitemsFromNode(mFactory);
    mMustShowTeams |= std::exchange(mActivity->IsTeamListAsked, false);
    if (mActivity->ModelInfo.IsStarting) return void(AddSubitemToNode<Valentine2021StartView>(mFactory));
    const Ref<Valentine2021PreView> page = AddSubitemToNode<Valentine2021PreView>(mFactory);
    if (std::exchange(mMustShowTeams, false)) page->ClickTeam();
}

// ---- open teams ----

namespace {

using Team = ActivityValentine2021::Team;

constexpr size_t materialKinds = 3;
constexpr int32_t teamSize = 2;

// The labels and buttons of the kinds are in the order of the enumeration, which begins with None.
size_t PlaceOf(EnumValentineMaterialType kind) { return static_cast<size_t>(kind) - 1; }
EnumValentineMaterialType KindAt(size_t place) { return static_cast<EnumValentineMaterialType>(place + 1); }

void ShowMaterials(const std::vector<Ref<StyledText>>& labels, const Valentie2021Model::Materials& materials) {
    for (const auto& [kind, count] : materials)
        if (PlaceOf(kind) < labels.size()) labels[PlaceOf(kind)]->SetText(std::to_string(count));
}

std::string ScoreText(int32_t score) { return Lang::GetString("valentine2021_score", score); }

class Valentine2021TeamCell : public UIItem {
public:
    Callback<> OnJoin;

    void Binding(const Team& team) {
        mSeats->ShowSeats(teamSize, team.Seats());
        mJoinButton->SetActive(!team.IsFull());
    }

private:
    void OnBind(Binder& node) override {
        node("mSeats", mSeats)("BtnJoin", mJoinButton, [this] { OnJoin(); });
    }

    Ref<HeadSeats> mSeats;
    Ref<Node> mJoinButton;
};

class Valentine2021TeamView : public UIAlertBody {
public:
    Valentine2021TeamView() : mActivity(GetActivity<ActivityValentine2021>()) {}

    void SetData(const std::vector<Team>& teams) {
        mNoTeams->SetActive(teams.empty());
        ShowRows<Valentine2021TeamCell>(mTeams, teams, [this](Valentine2021TeamCell& row, const Team& team) {
            row.OnJoin = {this, [this, leader = team.Left.Uuid] { OnClickJoin(leader); }};
            row.Binding(team);
        });
    }

private:
    void OnBind(Binder& node) override { node("m_layerContent", mTeams)("m_lblDesc", mNoTeams); }

    void OnClickJoin(const std::string& leader) {
        // "You are in a team already."
        if (!mActivity->ModelInfo.TeamModel.IsEmpty()) return ToastOf("valentine2021_team_desc2");
        if (leader.empty()) return;
        const auto onJoined = [this] {
            CloseAlert();
            ToastOf("valentine2021_joined");
        };
        mActivity->SendJoinTeamCommand(leader, {this, onJoined});
    }

    const Ref<ActivityValentine2021> mActivity;
    Ref<TableView> mTeams;
    Ref<Node> mNoTeams;
};

}  // namespace

// ---- before a game ----

Valentine2021PreView::Valentine2021PreView() : mActivity(GetActivity<ActivityValentine2021>()) {}

void Valentine2021PreView::OnBind(Binder& node) {
    node("Top/lblChocolate{0}", mChocolates, materialKinds)("Top/lblScore", mScore)("mSeats", mSeats)("mHint", mHint);
    node("Row/lblLeftTime", mLeftText)("Row/TeamBtn", &Valentine2021PreView::ClickTeam);
    node("Btn/btnStart", mStartButton, &Valentine2021PreView::OnClickStartGame);
    node("Btn/btnDropOut", mLeaveButton, &Valentine2021PreView::OnClickDropOut);
}

void Valentine2021PreView::OnInitializeComponent() {
    mSeats->OnSeat = {this, &Valentine2021PreView::OnClickHead};
    mActivity->TeamChanged.Subscribe({this, &Valentine2021PreView::RefreshTeam}).AddTo(Disposables());
    RefreshTitleView();
    RefreshTeam();
}

void Valentine2021PreView::RefreshTitleView() {
    const Valentie2021Model& model = mActivity->ModelInfo;
    ShowMaterials(mChocolates, model.TotalMaterials);
    mScore->SetText(ScoreText(model.TotalScore));
    mLeftText->SetText(
        Lang::GetString(Lang::Left, Format("<color=\"green\">{0}</color>/{1}", model.CurTimes, model.MaxTimes)));
}

void Valentine2021PreView::RefreshTeam() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    const bool isLeader = mActivity->IsTeamLeader();
    mSeats->ShowSeats(teamSize, team.Seats());
    // An empty hint keeps its space: the buttons below must not move under his finger.
    // "Create a team, or join one, and make...", "Tap the free seat to call for a partner."
    const std::string hint = Lang::GetString(team.IsEmpty() ? "valentine2021_begin" : "valentine2021_seats");
    mHint->SetText(team.IsFull() ? "" : hint);
    mStartButton->SetActive(isLeader);
    mStartButton->SetInteractable(true);
    mStartButton->SetButtonText(Lang::GetString(team.IsEmpty() ? "valentine2021_found" : "valentine2021_start"));
    mLeaveButton->SetActive(!team.IsEmpty());
    mLeaveButton->SetButtonText(Lang::GetString(isLeader ? "pve_event_16" : "pve_event_11"));  // "Disband", "Leave"
}

void Valentine2021PreView::ClickTeam() {
    if (mActivity->ModelInfo.CurTimes < 1) return ToastOf("rts_personal_boss_nocount");  // "You have no tries left."
    mActivity->SendTeamInfoCommand(
        {this, [](const std::vector<Team>& teams) { OpenAlert<Valentine2021TeamView>()->SetData(teams); }});
}

void Valentine2021PreView::OnClickStartGame() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    if (mActivity->ModelInfo.CurTimes < 1) return ToastOf("rts_personal_boss_nocount");  // "You have no tries left."
    if (team.IsEmpty()) return mActivity->SendJoinTeamCommand("", {this, [] { ToastOf("valentine2021_founded"); }});
    if (!mActivity->IsTeamLeader()) return;
    if (!team.IsFull()) return ToastOf("adventure_no_team");
    // The game itself comes with a push.
    mActivity->SendStartGameCommand({this, [this] { mStartButton->SetInteractable(false); }});
}

void Valentine2021PreView::OnClickDropOut() {
    const char* text = mActivity->IsTeamLeader() ? "valentine2021_disbanded" : "valentine2021_left";
    mActivity->SendDropOutTeamCommand({this, [text] { ToastOf(text); }});
}

// A free seat calls for a partner.
void Valentine2021PreView::OnClickHead() {
    const Team& team = mActivity->ModelInfo.TeamModel;
    if (team.IsEmpty()) return ToastOf("valentine2021_team_desc");
    if (team.IsFull()) return;
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAllianceFirst);
    // "Who makes chocolate with me?"
    if (Systems().Chat()->CallAlliance(Lang::GetString(166285), Chat::POST_TYPE_VALENTINE2021))
        ToastOf("toyadventure04");  // "Your invitation is in the alliance's chat."
}

// ---- the game: orders ----

namespace {

using Order = Valentie2021Model::Valentine2021TaskModel;

class Valentine2021TaskCell : public UIItem {
public:
    void Binding(const Order& order) {
        mOrder = order;
        constexpr int32_t productTypes = 3;
        mTaskIcon->SetSprite(SpriteCollectionManager::GetSprite(
            Format("Valentine2021_task_icon{0}", std::clamp(order.ProductType, 1, productTypes))));
        mProductCount->SetText(Format("x{0}", order.ProductNum));
        mScore->SetText(ScoreText(order.Score));
        for (size_t i = 0; i < mCosts.size(); ++i) {
            const auto cost = order.Cost.find(KindAt(i));
            const bool isAsked = cost != order.Cost.end();
            mCosts[i]->SetActive(isAsked);
            if (isAsked) mCounts[i]->SetText(std::to_string(cost->second));
        }
        ShowTimeLeft();
    }

    void ShowTimeLeft() {
        const double left = static_cast<double>(mOrder.EndTimeStamp) - TimeHelper::GetWorldTimestampInSec();
        mProgress->SetValue(
            static_cast<float>(std::max(leastShare, BarFill::Share(left, static_cast<double>(mOrder.MaxTime())))));
    }

    void FadeIn() {
        constexpr double fadeSeconds = 0.25;
        Tween::Value<float>(this, 0, 1, fadeSeconds, {this, [this](float alpha) { mFade->SetAlpha(alpha); }});
    }

private:
    static constexpr double leastShare = 20.0 / 158;  // the bar is 158 wide, and never below 20

    void OnBind(Binder& node) override {
        node("TaskIcon", mTaskIcon);
        node("Texts/TaskNum", mProductCount)("Texts/lblScore", mScore)("Texts/mProgress", mProgress);
        node("Cailiao_{0}", mCosts, materialKinds)("Cailiao_{0}/Count", mCounts, materialKinds)("", mFade);
    }

    Order mOrder;
    Ref<AdvancedImage> mTaskIcon;
    Ref<StyledText> mProductCount, mScore;
    Ref<Slider> mProgress;
    std::vector<Ref<Node>> mCosts;
    std::vector<Ref<StyledText>> mCounts;
    Ref<AlphaGroup> mFade;
};

// A game's result. Closing it leads back to the factory, unless the event has ended with the game.
class Valentine2021TaskCompleteView : public UIAlertBody {
public:
    Valentine2021TaskCompleteView() : mActivity(GetActivity<ActivityValentine2021>()) {}

    void SetData(const Valentie2021Model::Valentine2021TitleModel& game) {
        ShowMaterials(mChocolates, game.Used);
        mScoreCount->SetText(ScoreText(game.Score));
    }

private:
    void OnBind(Binder& node) override {
        node("Top/lblChocolate{0}", mChocolates, materialKinds)("mScoreCount", mScoreCount);
        node("Bottom/mBtnOk", [this] { CloseAlert(); });
    }
    void OnDestroy() override {
        UIAlertBody::OnDestroy();
        if (mActivity->Page() && mActivity->CanShow()) mActivity->SendValentineCommand();
    }

    const Ref<ActivityValentine2021> mActivity;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<StyledText> mScoreCount;
};

}  // namespace

// ---- the game: the bench ----

// One kind of material: a press adds a piece, and those that lie there can be taken off again.
class Valentine2021Material : public UIItem {
public:
    Callback<int32_t> OnAdd;  // 1 or -1

    void Binding(EnumValentineMaterialType kind, int32_t count) {
        mPicture->SetSprite(
            SpriteCollectionManager::GetSprite(Format("valentine2021_material{0}", static_cast<int32_t>(kind))));
        mPlate->SetActive(count > 0);
        mCount->SetText(std::to_string(count));
    }

private:
    void OnBind(Binder& node) override {
        node("cailiao", mPicture, [this] { OnAdd(1); })("panzi", mPlate)("panzi/num", mCount);
        node("panzi/cancel", [this] { OnAdd(-1); });
    }

    Ref<AdvancedImage> mPicture;
    Ref<Node> mPlate;
    Ref<StyledText> mCount;
};

Valentine2021StartView::Valentine2021StartView() : mActivity(GetActivity<ActivityValentine2021>()) {}

void Valentine2021StartView::OnBind(Binder& node) {
    node("Top/lblChocolate{0}", mChocolates, materialKinds)("Top/lblScore", mScore)("lblLeftTime", mLeftText);
    node("mOrders", mOrders)("mNoOrder", mNoOrder)("HeadNode/mSeats", mSeats);
    node("CreateNode/Kind_{0}", mBench, materialKinds);
    node("HeadNode/Buttons/CreateBtn", &Valentine2021StartView::OnClickCreate);
    node("HeadNode/Buttons/BtnChat", [] {
        UIManager::BackToUIMain();
        Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    });
}

void Valentine2021StartView::OnInitializeComponent() {
    constexpr double tickSeconds = 0.33;
    mActivity->TaskCompleted.Subscribe({this, &Valentine2021StartView::OnTaskCompleted}).AddTo(Disposables());
    mSeats->ShowSeats(teamSize, mActivity->ModelInfo.TeamModel.Seats());
    for (size_t i = 0; i < mBench.size(); ++i) {
        mSelectedMaterials[KindAt(i)] = 0;
        mBench[i]->OnAdd = {this, [this, kind = KindAt(i)](int32_t change) { AddMaterial(kind, change); }};
    }
    RefreshTitleView();
    RefreshMaterialsView();
    mTicks = Timer::Every(tickSeconds, {this, &Valentine2021StartView::ShowGame});
    ShowGame();
}

void Valentine2021StartView::RefreshTitleView() {
    ShowMaterials(mChocolates, mActivity->ModelInfo.TitleModel.Used);
    mScore->SetText(ScoreText(mActivity->ModelInfo.TitleModel.Score));
}

void Valentine2021StartView::ShowGame() {
    const Valentie2021Model::Valentine2021TitleModel& game = mActivity->ModelInfo.TitleModel;
    const int64_t left = game.EndTime - TimeHelper::GetWorldTimestampInSec();
    if (left <= 0) {
        mTicks.Dispose();
        return OpenAlert<Valentine2021TaskCompleteView>()->SetData(game);
    }
    mLeftText->SetText(
        Lang::GetString(Lang::TimeLeft, TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(left))));
    ShowOrders();
}

void Valentine2021StartView::ShowOrders() {
    std::vector<Order> open;
    std::set<int32_t> ids;
    for (const Order& order : mActivity->ModelInfo.TaskModels) {
        if (!order.IsValid()) continue;
        open.push_back(order);
        ids.insert(order.Id);
    }
    mNoOrder->SetActive(open.empty());
    if (mShownOrders == ids) return ShowOrderTimes();
    const auto before = std::exchange(mShownOrders, ids);
    ShowRows<Valentine2021TaskCell>(mOrders, open, [before](Valentine2021TaskCell& row, const Order& order) {
        row.Binding(order);
        if (before && !before->contains(order.Id)) row.FadeIn();
    });
}

void Valentine2021StartView::ShowOrderTimes() {
    for (int32_t i = 0; i < std::ssize(*mShownOrders); ++i)
        if (const auto row = RowAt<Valentine2021TaskCell>(mOrders, i)) row->ShowTimeLeft();
}

void Valentine2021StartView::OnTaskCompleted(int32_t id) {
    // Also if its time has just run out here.
    if (std::ranges::count(mActivity->ModelInfo.TaskModels, id, &Order::Id)) ToastOf("Valentine2021_create_complete");
    RefreshTitleView();
    ShowOrders();
}

void Valentine2021StartView::RefreshMaterialsView() {
    for (const auto& [kind, count] : mSelectedMaterials) mBench[PlaceOf(kind)]->Binding(kind, count);
}

void Valentine2021StartView::AddMaterial(EnumValentineMaterialType kind, int32_t change) {
    int32_t& pieces = mSelectedMaterials[kind];
    pieces = std::max(pieces + change, 0);
    RefreshMaterialsView();
}

void Valentine2021StartView::OnClickCreate() {
    const auto onAnswer = [this](bool isRight) {
        if (!isRight) return ToastOf("Valentine2021_create_failed");
        for (auto& [kind, count] : mSelectedMaterials) count = 0;
        RefreshMaterialsView();
    };
    mActivity->SendSubmitMaterials(mSelectedMaterials, {this, onAnswer});
}

}  // namespace Valentine2021
