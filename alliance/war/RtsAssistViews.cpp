/*
 * Lists the members who ask for heroes and lets the player lend some to one of them. The
 * alliance's help controller holds the shared state: the requests, the time of the next loan and
 * the seconds left. AllianceRtsWarAssistsView and its rows subscribe to it, so ShowView has only
 * to ask the server for the list. A row's button opens the alert for choosing heroes, and the
 * choice goes back to the same controller together with the request it answers.
 */
#include "alliance/war/RtsAssistViews.h"

#include "alliance/war/WarViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/RTSStrikeBack.h"
#include "engine/core/Sort.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/DoubleLineItemPresenterTableView.h"
#include "ui/richtext/AsTyped.h"

namespace {
namespace Lending {

AllianceHelpCtrl& Help() { return Alliances::System().HelpCtrl; }

// The second of RtsNextHelp itself already counts as free: with 1000, lending is refused at 999
// and possible at 1000.
bool MayLend() { return TimeHelper::GetWorldTimestampInSec() >= Help().RtsNextHelp; }

HeroCards HeroesToLend() {
    HeroCards heroes = OwnHeroes().GetAllHero();
    // Heroes without a skill and captured ones go first of all, so they are missing from both
    // results below, with or without the campaign's map.
    std::erase_if(heroes, [](const auto& hero) { return !hero->Skill || hero->IsCaptured(); });
    if (!RTSZoneLayer::Find()) return heroes;  // only the campaign's map knows who is wanted
    SortBy(heroes, HeroBehaviorRtsDataProvider::SortRTS);
    // This must follow the sorting, for it keeps the sorted order within both groups. If A, B, C,
    // D are sorted and B and D are wanted, the result is B, D, A, C. The other way round, the
    // sorting would mix them again.
    std::ranges::stable_partition(heroes, [](const auto& hero) { return RTSStrikeBack::IsUpHero(hero->Id); });
    return heroes;
}

class AssistSelectHeroView : public UIAlertBody {
public:
    void ShowSelectHeroListView(const Ref<RtsAssistHelpModel>& request) {
        mRequest = request;
        mHead->SetPlayerInfo(request->Uid, request->PicVer);
        mName->SetText(AsTyped(request->Name));
        mMessage->SetText(AsTyped(request->Msg));
        ItemPresenterInfoList cards;
        std::vector<std::string> recommended;  // they are stronger in the counterattack
        for (const Ref<HeroCardInfo>& hero : HeroesToLend()) {
            cards.push_back(hero);
            // Recommended heroes are listed by UUID beside the full list of cards. Outside the
            // campaign's map they are still marked, though HeroesToLend hasn't moved them to the
            // front.
            if (RTSStrikeBack::IsUpHero(hero->Id)) recommended.push_back(hero->UUID);
        }
        mHeroes->SetDatalist(cards, recommended);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/player_head", mHead)("Top/Texts/mLabelName", mName)("Top/Texts/mLabelInfo", mMessage);
        node("selectHeroNode", mHeroesPlace)("helpBtn", &AssistSelectHeroView::Lend);
    }

    void OnInitializeComponent() override {
        // The table is given this limit when it is created. Lend takes whatever is selected and
        // doesn't count again.
        constexpr int32_t maxHeroes = 2;
        mHeroes = AddSubitemToNode<DoubleLineItemPresenterTableView>(mHeroesPlace);
        mHeroes->SetOperationMode(DoubleLineItemPresenterTableView::OperationMode::Select, maxHeroes);
    }

    void Lend() {
        std::vector<std::string> uuids;
        // The table returns general presenter infos. The cast gives null for one that isn't a
        // hero, and such a card is skipped.
        for (const Ref<ItemPresenterInfo>& card : mHeroes->GetSelectedItemPresenterInfos())
            if (const Ref<HeroCardInfo> hero = Cast<HeroCardInfo>(card)) uuids.push_back(hero->UUID);
        // With nothing chosen the alert stays open, so that he can still pick a hero.
        if (uuids.empty()) return ToastOf("rts_war_game_no_hero");
        Help().HelpAssist(mRequest, uuids);
        CloseAlert();
    }

    Ref<RtsAssistHelpModel> mRequest;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mMessage;
    Ref<Node> mHeroesPlace;
    Ref<DoubleLineItemPresenterTableView> mHeroes;
};

class RTSHelpCell : public UIItem {
public:
    // The request is kept because the buttons are bound without one. They read mRequest at the
    // press, so a row that is bound anew acts for the member it shows now.
    void Binding(const Ref<RtsAssistHelpModel>& request) {
        mRequest = request;
        mHead->SetPlayerInfo(request->Uid, request->PicVer);
        mName->SetText(AsTyped(request->Name));
        mMessage->SetText(AsTyped(request->Msg));
    }

private:
    void OnInitializeComponent() override {
        // The button turns grey but still takes presses, or the toast about the waiting time could
        // not appear.
        const auto greyWhileWaiting = [this](int64_t seconds) {
            ImageExtension::SetGrayForUI(mLendButton, seconds > 0);  // a press says why
        };
        Help().LeftHelpAssistsLimitTime.Subscribe({this, greyWhileWaiting}).AddTo(Disposables());
    }

    void OnBind(Binder& node) override {
        node("player_head", mHead)("Texts/mLabelName", mName)("Texts/mLabelInfo", mMessage);
        node("Buttons/mBtnDelete", [this] { Help().TryDeleteAssist(mRequest); });
        node("Buttons/mBtnHelp", mLendButton, [this] {
            // The clock is asked again at the press, so the answer doesn't depend on how recently
            // the grey was updated.
            if (!MayLend()) return ToastOf("rts_war_game_help_cd");
            OpenAlert<AssistSelectHeroView>()->ShowSelectHeroListView(mRequest);
        });
    }

    Ref<RtsAssistHelpModel> mRequest;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mMessage;
    Ref<Node> mLendButton;
};

}  // namespace Lending
}  // namespace

void AllianceRtsWarAssistsView::OnBind(Binder& node) {
    node("AssistsTableView", mAssists)("AssistsTableView/mLabelNone", mEmptyHint);
    node("mNodeTitle", mTime)("mNodeTitle/mProgress", mProgress)("mNodeTitle/mProgress/mLabelTime", mTimeLeft);
    node("mNodeTitle/mTriggerPressNode", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("rts_war_game_help_tips")); });
}

void AllianceRtsWarAssistsView::OnInitializeComponent() {
    const auto showCount = [this](int32_t count) { mEmptyHint->SetActive(count == 0); };
    ShowRows<Lending::RTSHelpCell>(mAssists, Lending::Help().AssistHelpModels);
    Lending::Help().AssistHelpModels.ObserveCountChanged().Subscribe({this, showCount}).AddTo(Disposables());
    // The subscription above reports changes of the count, so the count at opening has to be shown
    // by hand. Without this the hint could be wrong until the first change.
    showCount(Lending::Help().AssistHelpModels.Count());
    Lending::Help()
        .LeftHelpAssistsLimitTime.Subscribe({this, &AllianceRtsWarAssistsView::ShowTimeLeft})
        .AddTo(Disposables());
    // The lending alert asks IsUpHero for each hero, so this is called here, ahead of any press on
    // a row.
    RTSStrikeBack::EnsureUpHeroes();
}

void AllianceRtsWarAssistsView::ShowView() { Lending::Help().RequestAssistsListData(); }

void AllianceRtsWarAssistsView::ShowTimeLeft(int64_t seconds) {
    mTime->SetActive(seconds > 0);
    mTimeLeft->SetText(TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(seconds)));
    // RtsHelpCD is in minutes, the time left in seconds. With a cooldown of 30 minutes and 900
    // seconds left, the bar stands at 900 / 1800 = 0.5 and runs towards 0.
    const int64_t cooldownSeconds = Lending::Help().RtsHelpCD * TimeHelper::ONE_MINUTE;
    // A cooldown of 0 would mean a division by zero, so the bar is then left as it is. The casts
    // keep the fraction, which whole numbers would cut to 0.
    if (cooldownSeconds > 0) mProgress->SetValue(double(seconds) / double(cooldownSeconds));
}
