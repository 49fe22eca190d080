// The chests of the alliance, the player's own, and those of members who need help.

#include "alliance/views/AllianceViewParts.h"
#include "app/specs/SmallSpecs.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/PressMemory.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace {

AllianceTreasureChestCtrl& Chests() { return Alliances::System().TreasureChestCtrl; }

// Countdowns are kept in 64 bits, while the formatter is given 32, which is ample for the times of
// a chest.
std::string ChestTime(int64_t seconds) { return TimeSpec::SecondsToTimeString(static_cast<int32_t>(seconds)); }

void ToastNextDay() {
    const int32_t now = TimeHelper::GetWorldTimestampInSec(), tomorrow = TimeHelper::GetTomorrowTimeInSec();
    // Right after midnight, this may still be the midnight that has passed.
    const int32_t left = tomorrow - now + (now >= tomorrow ? TimeHelper::ONE_DAY : 0);
    // "Nothing is left for today. Come back in {0}."
    UIManager::CreateCommonIconToast(Lang::GetString(164029, TimeHelper::GetTimeStringBySeconds(left)));
}

// Runs the action only if the gold is there, and otherwise drops it.
void PayForChest(int32_t gold, const Callback<>& then) {
    if (HasGoldOrOffersShop(gold)) then();
}

// The gold is checked after the player has agreed and not before he is asked, since it may change
// while the question is open.
void AskToPayForChest(const std::string& question, const std::string& button, int32_t gold, Callback<> then) {
    UIManager::CreateCurrencyConfirmAlert(question, button, gold, [=] { PayForChest(gold, then); });
}

// A chest without a config row counts as quality 0, so sorting needs no special case for it.
int32_t QualityOf(const TreasureChestModel& chest) { return chest.ConfigLine ? chest.ConfigLine->Quality : 0; }

// ---- their button ----

struct ButtonContent {
    // Callers name the fields they set, and C++ accepts such names only in the order of
    // declaration. Moving a field here breaks those calls.
    std::string Text;
    ButtonStyleEnum Style = ButtonStyleEnum::LargeButtonNormalBlue;
    int32_t Gold = 0;  // 0: without a price
    Callback<> Press;
    bool IsOn = true;
};

// With or without a price: the template has a button for either.
class ChestButton {
public:
    void Bind(Binder& node, const std::string& place) {
        // Bound once for both buttons. It looks up mShown when pressed, so Show can change the
        // action without binding again. It holds the address of this object, which therefore has
        // to stay a member of its cell or page and not be moved.
        const auto press = [this] { mShown.Press(); };
        node(place + "/Btn", mPlain, press)(place + "/BtnGold", mPriced, press);
    }
    void Hide() {
        mPlain->SetActive(false);
        mPriced->SetActive(false);
    }
    void Show(ButtonContent content) {
        mShown = std::move(content);
        // The price alone picks the button: 0 shows the plain one, 30 the one with the gold icon
        // and "30". Both get their text, but one is visible at a time.
        const bool isPriced = mShown.Gold > 0;
        mPlain->SetActive(!isPriced);
        mPriced->SetActive(isPriced);
        mPlain->SetStyle(mShown.Style);
        mPlain->SetButtonText(mShown.Text);
        // IsOn reaches the plain button alone. The callers that switch a button off give no price,
        // so a new one with a price would need more here.
        mPlain->SetInteractable(mShown.IsOn);
        mPriced->SetSpriteName(IconSpriteName(IconType::Gold));
        mPriced->SetButtonLabelString(mShown.Text);
        mPriced->SetNumberText(std::to_string(mShown.Gold));
    }

private:
    ButtonContent mShown;
    Ref<StyledButton> mPlain;
    Ref<IconNumberButton> mPriced;
};

// ---- a chest ----

class AllianceTreasureBoxCell : public UIItem {
public:
    // Binds a chest of any of the three tabs. What never changes is drawn once by ShowChest, and
    // the rest by ShowState, which runs again whenever one of the followed properties changes.
    void Binding(const Ref<TreasureChestModel>& chest) {
        mChest = chest;
        // Starts edge-on, at 90 degrees, and turns flat within 0.2 seconds, so a cell seems to
        // flip over when it gets a chest.
        mTurningPart->SetLocalRotation(Quaternion::Euler(90, 0, 0));
        Tween::TurnLocal(mTurningPart, Vector3::Zero, 0.2);
        ShowChest();
        mRewards->SetRewards(chest->RewardList, 88);
        Follow(chest->HelpedPlayerUid);
        Follow(chest->HelpedPlayerName);
        Follow(chest->CanGetRewardLeftSeconds);
        Follow(chest->IsRequestedHelp);
        // After a while he can ask for help again, also when no countdown runs.
        if (chest->BoxType == EnumTreasureBoxType::My)
            Timer::Every(1, {this, &AllianceTreasureBoxCell::ShowState}).AddTo(WhileBound());
        // The price of carrying depends on numbers of the controller, not of the chest, so offers
        // follow those as well.
        if (chest->BoxType == EnumTreasureBoxType::UnTransport) {
            Follow(Chests().TodayLeftCount);
            Follow(Chests().FreeLeftTimeSeconds);
        }
        if (chest->BoxType == EnumTreasureBoxType::Others)
            Follow(Chests().HelpChestCanRewardCount);  // once one is open, he can help with the next
        // The first drawing. Follow reacts to changes, which may not come for a while.
        ShowState();
    }

private:
    void OnBind(Binder& node) override {
        node("NodeTrans", mTurningPart)("NodeTrans/Top/LblTitle", mTitle)("NodeTrans/Top/LblHelperName", mHelper);
        node("NodeTrans/Center/SprBoxIcon", mPicture);
        node("NodeTrans/Center/NodePlayerInfo", mOwner)("NodeTrans/Center/NodePlayerInfo/Head", mHead);
        node("NodeTrans/Center/NodePlayerInfo/LblName", mOwnerName)("NodeTrans/Center/Right/ListRewards", mRewards);
        node("NodeTrans/Center/Right/Row/LblDescribe", mDescription);
        mButton.Bind(node, "NodeTrans/Center/Right/Row");
    }

    template <class Value>
    void Follow(const ReactiveProperty<Value>& property) {
        // The new value is ignored: ShowState reads everything afresh, so it doesn't matter which
        // property changed or in what order.
        property.ObserveChange().Subscribe({this, &AllianceTreasureBoxCell::ShowState}).AddTo(WhileBound());
    }

    void ShowChest() {
        // The kind of model decides, not BoxType: chests of others show the owner's head and name,
        // all the rest a picture by quality, such as alliance_box_3.
        const auto othersChest = Cast<OtherTreasureChestModel>(mChest);
        mOwner->SetActive(othersChest != nullptr);
        mPicture->SetActive(!othersChest);
        if (const auto row = mChest->ConfigLine) {
            mTitle->SetText(Lang::GetString(row->Name));
            mTitle->SetColor(row->ColorObj());
            if (!othersChest) Alliances::ShowIcon(mPicture, Format("alliance_box_{0}", row->Quality));
        }
        if (!othersChest) return;
        mHead->SetPlayerInfo(othersChest->OwnerUid, othersChest->OwnerPicVer, /*thumbnailHead=*/true);
        mOwnerName->SetText(AsTyped(othersChest->OwnerName));
    }

    void Describe(const std::string& text, EnumTextStyleColorOverride color = EnumTextStyleColorOverride::None) {
        mDescription->SetText(text);
        mDescription->SetColorOverride(color);
    }
    // CdEndTimestamp is read here as a length of time and not as a moment. The division is done in
    // double, so that an hour and a half gives 1.5 and not 1.
    void DescribeDuration() {
        // "Takes {0} h"
        Describe(Lang::GetString(164087, double(mChest->CdEndTimestamp) / TimeHelper::ONE_HOUR));
    }

    // Picks the one state that applies, and the order matters: an offer has no helper yet and must
    // leave first, then come chests without help, then those still counting down. What remains has
    // been helped and can be opened, so it gets the button to claim.
    void ShowState() {
        const bool isOwn = mChest->BoxType == EnumTreasureBoxType::My;
        // The helper is named while the owner waits, and the line goes empty once the chest can be
        // opened.
        mHelper->SetText(isOwn && !mChest->CanReward() ? AsTyped(mChest->HelpedPlayerName.Value()) : "");
        if (mChest->BoxType == EnumTreasureBoxType::UnTransport) return ShowOffer();
        if (!mChest->IsHelped()) return isOwn ? ShowOwnWithoutHelp() : ShowOthersWithoutHelp();
        if (!mChest->CanReward()) return ShowWaiting(isOwn);
        Describe("");
        mButton.Show({.Text = Lang::GetString(Lang::ClaimIt),
                      .Style = ButtonStyleEnum::LargeButtonNormalYellow,
                      .Press = {this, &AllianceTreasureBoxCell::Claim}});
    }

    // The owner and the helper get their rewards by different requests. The owner's takes the
    // chest, the helper's takes its id.
    void Claim() {
        if (mChest->BoxType == EnumTreasureBoxType::My)
            Chests().RequestGetTransportReward(mChest);
        else
            Chests().AcceptOtherHelp(mChest->Uuid);
    }

    static std::string CarryText() { return Lang::GetString("newcity_factory_work_name1"); }  // "Carry"

    void ShowOffer() {
        DescribeDuration();
        // While the countdown to the next free one runs, carrying costs CostGold. At 0 the price
        // is 0, and the button appears without gold.
        const int32_t price = Chests().FreeLeftTimeSeconds.Value() > 0 ? Chests().CostGold.Value() : 0;
        // The handler keeps the price that was on the button, so the question names the same
        // amount the player pressed.
        mButton.Show({.Text = CarryText(), .Gold = price, .Press = {this, [this, price] { Carry(price); }}});
    }

    // The daily number is checked before the price, so nobody is asked to pay for a chest he can't
    // carry today. A free one goes off without a question.
    void Carry(int32_t price) {
        if (Chests().TodayLeftCount.Value() < 1) return ToastNextDay();
        // Holds the chest and not the cell, which may show another chest by the time the player
        // has answered.
        const Callback<> transport = [chest = mChest] { Chests().DoTransport(chest); };
        if (price < 1) return transport();
        // "Carry this chest home for {0:N0} gold?"
        AskToPayForChest(Lang::GetString(164030, price), CarryText(), price, transport);
    }

    // The owner's chest before anyone helps: a warning with the time, and a button that calls for
    // help.
    void ShowOwnWithoutHelp() {
        constexpr int32_t secondsBetweenCalls = 300;
        // The time of the last call is kept on the device, under a key for each chest, so one call
        // doesn't block the button of another chest.
        const int32_t lastCallTime =
            UserDefaultSecured::GetIntForKey(AllianceTreasureChestCtrl::LastHelpRequestKey(mChest->Uuid));
        // "A member must help you open it. {0}"
        Describe(Lang::GetString(164054, ChestTime(mChest->CanGetRewardLeftSeconds.Value())),
                 EnumTextStyleColorOverride::Warning);
        // More than 300 seconds must have passed: after a call at 1000, the button is on again
        // from 1301. The timer set in Binding brings this about, as no property changes at that
        // moment.
        mButton.Show({.Text = Lang::GetString(164033),  // "Get help"
                      .Press = [chest = mChest] { Chests().RequestHelpTreasureBox(chest->Uuid); },
                      .IsOn = TimeHelper::GetWorldTimestampInSec() - lastCallTime > secondsBetweenCalls});
    }

    // The button is off while the player is helping with a chest, as he can help with one at a
    // time.
    void ShowOthersWithoutHelp() {
        DescribeDuration();
        mButton.Show({.Text = Lang::GetString(115078),  // "Help"
                      .Press = {this, &AllianceTreasureBoxCell::Help},
                      .IsOn = !Chests().IsHelping()});
    }

    // Checks run from the lasting reason to the daily one: a member who joined too recently is
    // told so first, then one who has used up his helps. The request goes out when neither
    // applies.
    void Help() {
        if (Chests().IsTooNew()) return UIManager::CreateToast(Chests().JoinLimitText());
        if (Chests().HelpLeftCount.Value() < 1) return ToastNextDay();
        Chests().HelpOtherTreasure(mChest->Uuid);
    }

    // A helped chest that still counts down. Both sides see the time left, but the button to speed
    // it up is for the helper.
    void ShowWaiting(bool isOwn) {
        const int32_t left = mChest->CanGetRewardLeftSeconds.Value();
        // Only shown: the server sets the time. Live servers may give this effect; nothing of ours does.
        const bool isFaster =
            !isOwn && !Systems().BuffComputation()->SumAllGameEffect(GameEffect::ALLIANCE_TREASURE_BOX_SPEED).IsZero();
        Describe(Lang::GetString(164035, ChestTime(left)),  // "Opens in {0}"
                 isFaster ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
        if (isOwn) return mButton.Hide();  // only the helper can speed it up
        // Worked out from the seconds left each time the state is drawn, and the cell follows that
        // countdown, so the price on the button keeps up with it.
        const int32_t price = Systems().Player()->TimeToGoldConvertion.getGoldByTime(left, /*isInstant=*/true);
        mButton.Show({.Text = Lang::GetString(Lang::SpeedUp),
                      .Style = ButtonStyleEnum::LargeButtonNormalGreen,
                      .Gold = price,
                      .Press = {this, [this, price] { SpeedUp(price); }}});
    }

    void SpeedUp(int32_t price) {
        // Keeps the id alone, because the cell may have been bound to another chest before the
        // question is answered.
        const Callback<> open = [uuid = mChest->Uuid] { Chests().SpeedUpTreasureBox(uuid); };
        // "Open the chest at once?"
        AskToPayForChest(Lang::GetString(164055), Lang::GetString(Lang::SpeedUp), price, open);
    }

    Ref<TreasureChestModel> mChest;
    Ref<StyledText> mTitle, mHelper, mOwnerName, mDescription;
    Ref<AdvancedImage> mPicture;
    Ref<UIPlayerHead> mHead;
    Ref<Node> mTurningPart, mOwner;
    Ref<RewardCardRow> mRewards;
    ChestButton mButton;
};

// ---- the page ----

class AllianceTreasureBoxView : public UIActionBarBaseView {
public:
    // The values of E_TreasureBoxType are the indices of the tabs, here and in ShowTab. A new tab
    // has to keep the two in step.
    void ShowView(E_TreasureBoxType type) { mTabs->Select(static_cast<int32_t>(type)); }

private:
    using Chest = Ref<TreasureChestModel>;

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(164021));  // "Chests"
    }

    void OnBind(Binder& node) override {
        node("NodeTop/TypeTab", mTabs)("NodeTop/MyRedPoint", mOwnCount)("NodeTop/HelpRedPoint", mHelpCount);
        node("Label1", mCountText)("Label2", mHintText)("TableView", mChests);
        node("LblEmpty", mEmptyHint)("NodeBottom", mBottom)("NodeBottom/LblRefreshTime", mRefreshTimeLeft);
        mButton.Bind(node, "NodeBottom");
    }

    void OnInitializeComponent() override {
        // "Found", "Mine"
        mTabs->InitTabs({Lang::GetString("alliance_chest_tab_1"), Lang::GetString("alliance_chest_tab_2"),
                         Lang::GetString("alliance_chest_tab_3")});  // "Others"
        mTabs->onTabChanged.AddListener({this, &AllianceTreasureBoxView::ShowTab});
        Chests().MyChestCanRewardCount.Subscribe({mOwnCount, &UIRedPointDigital::SetDigital}).AddTo(Disposables());
        Chests().HelpChestCanRewardCount.Subscribe({mHelpCount, &UIRedPointDigital::SetDigital}).AddTo(Disposables());
        // A list for another tab is ignored here. It isn't lost, since Refresh reads the
        // controller's lists when that tab is opened.
        auto onList = [this](const AllianceTreasureChestResponseMessage& message) {
            if (message.TreasureType == mType) Refresh();
        };
        MessageBroker::Receive<AllianceTreasureChestResponseMessage>({this, onList}).AddTo(Disposables());
        // The countdown reaching 0 means that new chests are due, so the list is asked for again.
        auto onFound = [this](int64_t left) {
            if (left == 0) AskSoon();
        };
        Chests().AutoRefreshLeftTime.ObserveChange().Subscribe({this, onFound}).AddTo(Disposables());
        User().Tomorrow.ObserveChange().Subscribe({this, &AllianceTreasureBoxView::AskSoon}).AddTo(Disposables());
        ShowTab(0);
    }

    // For new chests, or what he can do on a new day. The server counts parts of seconds, too.
    void AskSoon() {
        // The timer and the new day go on for a player who has left his alliance, and there is no
        // list to ask for then.
        if (!Me().IsInAlliance()) return;
        constexpr double aMoment = 2;
        // A new timer replaces the one still waiting, so if the countdown ends and the day changes
        // within 2 seconds, one request goes out and not two.
        mRenewal = Timer::After(aMoment, {this, &AllianceTreasureBoxView::RequestTab});
    }

    void ShowTab(int32_t index) {
        const E_TreasureBoxType type{index};
        // Choosing the open tab again does nothing, which also spares a request when the view is
        // opened for its first tab.
        if (type == mType) return;
        mType = type;
        Refresh();  // shows the known chests until the list comes
        RequestTab();
    }

    // Asks for the list of the open tab alone. The drawing is left to the message that announces a
    // list.
    void RequestTab() {
        if (mType == E_TreasureBoxType::enBoxList) Chests().RequestTreasureChestListData();
        if (mType == E_TreasureBoxType::enMyBoxList) Chests().RequestMyTreasureBoxList();
        if (mType == E_TreasureBoxType::enHelpBoxList) Chests().RequestHelpTreasureBoxList();
    }

    void Refresh() {
        // The old tab's subscriptions must end first, or its countdowns would go on writing into
        // the texts that the tabs share.
        mTabSubscriptions.Clear();
        // Hidden until the tab sets its own content, so that no action of the previous tab can be
        // pressed.
        mButton.Hide();
        mHintText->SetActive(mType != E_TreasureBoxType::enMyBoxList);
        mRefreshTimeLeft->SetActive(mType == E_TreasureBoxType::enBoxList);
        if (mType == E_TreasureBoxType::enBoxList) ShowOffers();
        if (mType == E_TreasureBoxType::enMyBoxList) ShowOwn();
        if (mType == E_TreasureBoxType::enHelpBoxList) ShowOthers();
    }

    // Those with the highest key come first.
    template <class Key>
    void ShowChests(std::vector<Chest> chests, int32_t emptyText, bool hasBottom, Key key) {
        const bool isLimited = Alliances::System().AllianceMgr.IsAllianceLimitMember();
        // Members who may not take part yet see an empty list, with the text on joining in place
        // of the usual one. The vector is a copy, so the controller's list keeps its chests.
        if (isLimited) chests.clear();
        // Keys are pairs or tuples, compared from left to right, and true counts as higher than
        // false. Chests with equal keys keep the order of the list.
        std::ranges::stable_sort(chests, std::greater(), [key](const Chest& chest) { return key(*chest); });
        ShowRows<AllianceTreasureBoxCell>(mChests, chests);
        mEmptyHint->SetActive(chests.empty());
        mEmptyHint->SetText(isLimited ? Chests().JoinLimitText() : Lang::GetString(emptyText));
        // Tabs without a bottom of their own show it when they are empty, since it then holds the
        // button that leads to the offers.
        mBottom->SetActive(!isLimited && (hasBottom || chests.empty()));
    }

    void ShowOffers() {
        // One text made of two numbers, so both subscriptions below call the same function and it
        // reads the values itself.
        auto showLeft = [this] {
            const int64_t wait = Chests().FreeLeftTimeSeconds.Value();
            const std::string freeIn =
                wait > 0 ? Format("\n({0})", Lang::GetString("recruit_free_desc", ChestTime(wait))) : "";
            // "You can carry {0} more {0:chest|chests} today."
            mCountText->SetText(Lang::GetString(164039, Chests().TodayLeftCount.Value()) + freeIn);
        };
        Chests().TodayLeftCount.Subscribe({this, showLeft}).AddTo(mTabSubscriptions);
        Chests().FreeLeftTimeSeconds.Subscribe({this, showLeft}).AddTo(mTabSubscriptions);
        mHintText->SetText(Lang::GetString(164027));  // "Carry one home, then ask a member to help you..."
        // At 0 the line goes empty instead of showing a finished countdown, until the new list
        // sets the next one.
        auto showRefresh = [this](int64_t left) {
            // "New chests in {0}"
            mRefreshTimeLeft->SetText(left > 0 ? Lang::GetString(164028, ChestTime(left)) : "");
        };
        Chests().AutoRefreshLeftTime.Subscribe({this, showRefresh}).AddTo(mTabSubscriptions);
        // The button is drawn through this subscription, so its price and its action change
        // together when the server sets a new one.
        Chests()
            .RefreshNeedGold.Subscribe({this, &AllianceTreasureBoxView::ShowRefreshButton})
            .AddTo(mTabSubscriptions);
        // Best quality first, and the longer duration first among equals: quality 3 with two hours
        // comes before quality 3 with one, and both before quality 2.
        ShowChests(Chests().Chestlist.Items(), 164031, /*hasBottom=*/true,  // "The alliance has found no chests."
                   [](const TreasureChestModel& chest) { return std::pair(QualityOf(chest), chest.CdEndTimestamp); });
    }

    void ShowRefreshButton(int32_t price) {
        mButton.Show(
            {.Text = Lang::GetString(Lang::TryAgain), .Gold = price, .Press = [price] { GetNewChests(price); }});
    }

    static void GetNewChests(int32_t price) {
        const Callback<> refresh = [] { Chests().DoRefreshTreasure(); };
        // A free refresh is allowed even if nothing can be carried today. The limit matters just
        // for a paid one.
        if (price < 1) return refresh();
        if (Chests().TodayLeftCount.Value() < 1) return ToastNextDay();  // he would pay for nothing
        // Goes straight to the gold check without a question, as the price is on the button.
        PayForChest(price, refresh);
    }

    void ShowOwn() {
        mCountText->SetText(Lang::GetString(164032));  // "Ask members to help you open your chests."
        LeadToOffers();
        // "You have no chests."
        ShowChests(Chests().MyChestlist.Items(), 164053, /*hasBottom=*/false, [](const TreasureChestModel& chest) {
            // Chests that can be opened come first, then those still without a helper, which need
            // the owner to act. Within each group, the later time of opening comes first.
            return std::tuple(chest.CanReward(), chest.HelpedPlayerUid.Value().empty(), chest.CanGetRewardTimestamp);
        });
    }

    void ShowOthers() {
        // "You can help {0} more {0:time|times} today."
        auto showLeft = [this](int32_t left) { mCountText->SetText(Lang::GetString(164037, left)); };
        Chests().HelpLeftCount.Subscribe({this, showLeft}).AddTo(mTabSubscriptions);
        mHintText->SetText(Lang::GetString(164038));  // "One chest at a time. Helpers get a reward, too."
        LeadToOffers();
        // Filtered into a list of its own, so that the controller's list stays complete.
        std::vector<Chest> chests;
        for (const auto& chest : Chests().HelpChestlist.Items())
            if (chest->OwnerUid != Me().Uid) chests.push_back(chest);  // his own calls are there for the chat
        // "Nobody needs help with a chest."
        ShowChests(std::move(chests), 164041, /*hasBottom=*/false, [](const TreasureChestModel& chest) {
            // Chests ready to open come first, then those that already have a helper, then the
            // rest by quality and duration. The second test is the reverse of the one for own
            // chests, where a missing helper ranks higher.
            return std::tuple(chest.CanReward(), !chest.HelpedPlayerUid.Value().empty(), QualityOf(chest),
                              chest.CdEndTimestamp);
        });
    }

    // Sets the button of the two tabs that may be empty. It is seen only when ShowChests shows the
    // bottom, and a press goes to tab 0, the offers.
    void LeadToOffers() {
        // "See the chests"
        mButton.Show({.Text = Lang::GetString(164042), .Press = {this, [this] { mTabs->Select(0); }}});
    }

    // Starts as none of the tabs, so that the first ShowTab isn't taken for a repeat and skipped.
    E_TreasureBoxType mType = E_TreasureBoxType::enNone;
    // Kept apart from Disposables(), which lasts as long as the view: these are dropped with each
    // Refresh.
    DisposableGroup mTabSubscriptions;
    SerialDisposable mRenewal;
    Ref<StyledTabView> mTabs;
    Ref<UIRedPointDigital> mOwnCount, mHelpCount;
    Ref<StyledText> mCountText, mHintText, mEmptyHint, mRefreshTimeLeft;
    Ref<TableView> mChests;
    Ref<Node> mBottom;
    ChestButton mButton;
};

}  // namespace

// The view fills its first tab while opening and then turns to the one asked for, so the tabs have
// to exist before ShowView is called.
void AllianceSystem::ShowAllianceTreasureList(E_TreasureBoxType tab) {
    Alliances::OpenView<AllianceTreasureBoxView>()->ShowView(tab);
}
