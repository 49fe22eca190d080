// The members' requests for help: with a queue, or for heroes.

#include "alliance/views/AllianceViewParts.h"
#include "alliance/war/RtsAssistViews.h"
#include "app/specs/GameHelpSpec.h"
#include "city/queues/QueueModel.h"
#include "config/combat/ArmsTables.h"
#include "config/general/BuildingTables.h"
#include "config/general/ResearchTables.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "player/config/DataConfigModel.h"
#include "ui/richtext/AsTyped.h"

namespace {

AllianceHelpCtrl& Helps() { return Alliances::System().HelpCtrl; }

// The queue's type decides which config table ItemId points into, so the caller names the table.
// An id without a row there gives an empty name.
template <class Table>
std::string NameOfHelped(const HelpsModel& help) {
    const auto row = Table::GetDataById(NumberOrZero(help.ItemId));
    return row ? Lang::GetString(row->Name) : "";
}

std::string WhatItIsFor(const HelpsModel& help) {
    constexpr int32_t speedUp = 115080;  // "Speed up: {0}"
    switch (help.QType) {
        case EnumQueueType::BUILDING:
        case EnumQueueType::BUILDING_EXCLUSIVE:
            // The level goes in first and the name second, though the text shows the name first.
            // The level is capped: if MaxBuildLv is 30, a request for level 31 reads 30.
            return Lang::GetString(115082,  // "Upgrade {1} to level {0}"
                                   std::min(help.Level, Tuning().PlayerMax.MaxBuildLv()),
                                   NameOfHelped<BuildingConfig>(help));
        case EnumQueueType::WAR_FORT: return Lang::GetString(speedUp, NameOfHelped<ArmsConfig>(help));
        case EnumQueueType::HOSPITAL: return Lang::GetString(115081);  // "Treat the wounded"
        case EnumQueueType::SCIENCE: return Lang::GetString(speedUp, NameOfHelped<ScienceConfig>(help));
        case EnumQueueType::BUILDING_PACK: return Lang::GetString("w10123");  // "Pack up"
        default: return Format("type{0}", static_cast<int32_t>(help.QType));  // nobody asks for help with others
    }
}

class AllianceHelpViewCell : public UIItem {
public:
    // mHelp has to be set before the subscriptions below, since ShowCount reads Maxcount from it.
    void Binding(const Ref<HelpsModel>& help) {
        mHelp = help;
        mName->SetText(AsTyped(help->Name));
        mHead->SetPlayerInfo(help->SenderId, help->PicVer, /*thumbnailHead=*/true);
        mWhatFor->SetText(WhatItIsFor(*help));
        // His own requests stay in the list, but without a button, as he can't help himself.
        mButton->SetActive(!help->IsSelf());
        // Both subscriptions last as long as this binding, not as long as the cell. Otherwise a
        // cell bound to another request would still draw the old one's count, against the new
        // one's Maxcount.
        help->IsHelping.Subscribe({mBusy, &Node::SetActive}).AddTo(WhileBound());
        help->Nowcount.Subscribe({this, &AllianceHelpViewCell::ShowCount}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Head", mHead)("Texts/m_nameLabel", mName)("Texts/m_descTxt", mWhatFor);
        node("Texts/mProgress", mBar)("Texts/mProgress/Text", mCount);
        // The button is wired once, but mHelp is read at the click, so the request bound at that
        // moment gets the help.
        node("m_helpBtn", mButton, [this] { Helps().HelpOther(mHelp); });
        node("m_helpBtn/busyIndicator", mBusy);
    }

    void ShowCount(int32_t count) {
        mCount->SetText(Format("{0} {1}/{2}", Lang::GetString(115078), count, mHelp->Maxcount));  // "Help"
        // The cast keeps the fraction: 3 of 10 gives 0.3, where integers would give 0. The lower
        // bound of 1 prevents a division by zero if Maxcount is 0.
        mBar->SetValue(double(count) / std::max(mHelp->Maxcount, 1));
    }

    Ref<HelpsModel> mHelp;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mWhatFor, mCount;
    Ref<Slider> mBar;
    Ref<Node> mButton, mBusy;
};

class AllianceHelpSubView : public UIItem {
public:
    // Draws nothing itself. The reply changes HelpsModelList, and the subscriptions made in
    // OnInitializeComponent then refresh the rows.
    void ShowView() {
        if (Me().IsInAlliance()) Helps().RequestHelpsListData();
    }

private:
    void OnBind(Binder& node) override {
        node("HelpsTableView", mHelps)("mNoHelpItem", mNoHelp)("mHelpAll", mHelpAllButton, [] { Helps().HellAll(); });
        node("NoAllianeNode", mNoAlliance);
        node("NoAllianeNode/m_btnJoin", [] { UIManager::BackToUIMain(); });
    }

    void OnInitializeComponent() override {
        // Stays off until ShowHelps has found a request from somebody else.
        mHelpAllButton->SetInteractable(false);
        // He may be removed or accepted meanwhile.
        auto onAlliance = [this](const std::string& id) {
            mNoAlliance->SetActive(id.empty());
            // The hint that nobody asks must not show beside the node for players without an
            // alliance. ShowHelps brings it back once he is a member and the list is empty.
            if (id.empty()) mNoHelp->SetActive(false);
        };
        Me().AllianceId.Subscribe({this, onAlliance}).AddTo(Disposables());
        Helps()
            .HelpsModelList.ObserveCountChanged()
            .Subscribe({this, &AllianceHelpSubView::ShowSoon})
            .AddTo(Disposables());
        // A move leaves the count as it is, so ObserveCountChanged alone would miss a new order of
        // the rows.
        Helps().HelpsModelList.ObserveMove().Subscribe({this, &AllianceHelpSubView::ShowSoon}).AddTo(Disposables());
    }

    // Refreshes only once per frame, however many pushes come.
    void ShowSoon() {
        // A live timer means that a refresh is already due. ShowHelps reads the list when it runs,
        // so changes dropped here are still shown: three pushes in one frame cost one redraw.
        if (!mWillShow.IsDisposed()) return;
        mWillShow = Timer::EndOfFrame({this, &AllianceHelpSubView::ShowHelps});
    }

    void ShowHelps() {
        // Marks the refresh as done. Without this, ShowSoon could take it for pending and ignore
        // later changes.
        mWillShow.Dispose();
        const RefList<HelpsModel>& all = Helps().HelpsModelList.Items();
        RefList<HelpsModel> distinctHelps;
        distinctHelps.reserve(all.size());
        // The views point into the HelpId strings of the models, which the list keeps alive during
        // this method. The first request with an id wins: A, B, A becomes A, B.
        std::unordered_set<std::string_view> ids(all.size());
        for (const Ref<HelpsModel>& help : all)  // a push may repeat what a reply has listed
            if (ids.insert(help->HelpId).second) distinctHelps.push_back(help);
        ShowRows<AllianceHelpViewCell>(mHelps, distinctHelps);
        // His own requests alone leave the button off, even though the list then has rows.
        mHelpAllButton->SetInteractable(std::ranges::any_of(all, [](const auto& help) { return !help->IsSelf(); }));
        mNoHelp->SetActive(distinctHelps.empty() && Me().IsInAlliance());
    }

    Ref<TableView> mHelps;
    Ref<StyledButton> mHelpAllButton;
    Ref<Node> mNoHelp, mNoAlliance;
    SerialDisposable mWillShow;
};

class AllianceHelpView : public UIActionBarBaseView {
public:
    void ShowAllHelpsView() {  // opens the tab on which somebody asks
        // Requests about queues go first, as their tab is already open by default. With counts 0
        // and 2 the heroes' tab is chosen, with 1 and 2 the view stays on the queues.
        if (Alliances::Mine().Helpcount.Value() < 1 && Helps().AssistHelpObservableCount.Value() > 0)
            mTabs->Select(heroesTab);
    }

private:
    static constexpr int32_t queuesTab = 0, heroesTab = 1;

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(133133));  // "Help"
    }
    void OnCLickedHelpItem() override { GameHelpSpec::ShowSingleFAQByHelpLinkId(45206); }

    void OnBind(Binder& node) override {
        node("TopNode/BtnTab", mTabs)("TopNode/NomalHelpCount", mQueueCount)("TopNode/AssistHelpCount", mAssistCount);
        node("HelpsNode", mHelpsPage)("AssistsNode", mAssistsPlace);
    }

    void OnInitializeComponent() override {
        // The order of the labels must match queuesTab and heroesTab, because ShowTab compares the
        // index with these.
        mTabs->InitTabs({Lang::GetString("alliance_help_queues"), Lang::GetString("alliance_help_heroes")});
        mTabs->onTabChanged.AddListener({this, &AllianceHelpView::ShowTab});
        // Created before anyone can choose the heroes' tab, since ShowTab calls this page without
        // a null check.
        mAssistsPage = AddSubitemToNode<AllianceRtsWarAssistsView>(mAssistsPlace);
        ShowTab(queuesTab);
        Alliances::Mine().Helpcount.Subscribe({mQueueCount, &UIRedPointDigital::SetDigital}).AddTo(Disposables());
        Helps()
            .AssistHelpObservableCount.Subscribe({mAssistCount, &UIRedPointDigital::SetDigital})
            .AddTo(Disposables());
    }

    // Calls ShowView at every change of tab, so coming back to the queues asks the server for the
    // list again.
    void ShowTab(int32_t index) {
        mHelpsPage->SetActive(index == queuesTab);
        mAssistsPlace->SetActive(index == heroesTab);
        if (index == queuesTab)
            mHelpsPage->ShowView();
        else
            mAssistsPage->ShowView();
    }

    Ref<StyledTabView> mTabs;
    Ref<UIRedPointDigital> mQueueCount, mAssistCount;
    Ref<AllianceHelpSubView> mHelpsPage;
    Ref<Node> mAssistsPlace;
    Ref<AllianceRtsWarAssistsView> mAssistsPage;
};

}  // namespace

void AllianceSystem::ShowAllianceHelpView() { Alliances::OpenView<AllianceHelpView>()->ShowAllHelpsView(); }
