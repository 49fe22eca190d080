/*
 * Opens the alerts, lists, blank views and tips through UIManager or their own static calls, lets
 * frames or seconds pass, taps nodes and checks what is shown or called. Nodes are found by path,
 * so the tests also hold the views to their node names, spelled as they are. A Ref or alert handle
 * that turns false shows that its object is gone. TipsTest adds counts of the shown and the idle
 * tips, and CityName stands in for the server when names are checked.
 */
#include "engine/ui/text/InputField.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/RewardAlerts.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/core/GalleryTest.h"
#include "ui/items/ItemCards.h"
#include "ui/style/StyledToggleButton.h"
#include "ui/windows/ActionBarPreviews.h"
#include "ui/windows/AlertTemplates.h"
#include "ui/windows/ChangeNickName.h"
#include "ui/windows/CommonEmptyBaseView.h"
#include "ui/windows/RewardLists.h"
#include "ui/windows/SmallMoreDetail.h"
#include "ui/windows/UITimeWithDesAlert.h"
#include "ui/windows/UITips.h"
#include "ui/windows/UITitleAlertView.h"
#include "ui/windows/ViewTemplates.h"

namespace {

class WindowsTest : public GalleryTest {
protected:
    static Ptr<Node> Layer(ViewLayer layer) { return UIManager::GetRectTransformOfLayer(layer); }
    // The path must lead to a node with a Text; neither step is checked.
    static std::string TextAt(Ptr<Node> root, const char* path) { return root->Find(path)->Get<Text>()->GetText(); }
};

// ---- titled explanations ----

TEST_F(WindowsTest, ATitleAlertShowsATextOrAnItem) {
    // One alert shows the text first and then the item, so the switch between the two is tested as
    // well.
    auto alert = UIManager::CreateCustomAlert<UITitleAlertView>();
    Ptr<Node> root = alert->Content->Root();
    alert->Content->ShowDescString(
        "Critical hits", "The chance that a shot does double damage. Armour lowers it by a third of its own.");
    Frames(3);
    Picture("title_text");

    Ref<CommonObjectTipView> hosted = alert->Content->ShowContent<CommonObjectTipView>("A pilot");
    // ShowContent has seen to it that the item has a LayoutElement, so its height can be set here.
    // The new size counts only after the layout has run, hence the frames before it is checked.
    hosted->Root()->Get<LayoutElement>()->SetPreferredSize(1, 240);
    EXPECT_EQ(TextAt(root, "NodeTrans/NodeTitle/LblTitle"), "A pilot");
    EXPECT_FALSE(root->Find("NodeTrans/NodeCenter/LblStringValue")->IsActive());
    Frames(3);
    Picture("title_item");
    EXPECT_EQ(hosted->GetSize(), (Vector2{492, 240}));
    EXPECT_TRUE(UIManager::OnKeyBack());
    // The item belonged to the alert and went with it.
    EXPECT_FALSE(hosted);
}

// Nothing is asserted here. Each frame gets a text through one of its bound members, so a member
// that wasn't bound would still show up.
TEST_F(WindowsTest, FramesAreDrawn) {
    auto first = UIManager::CreateCustomAlert<AlertViewContentTemplate1>();
    first->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame1");
    auto third = UIManager::CreateCustomAlert<AlertViewContentTemplate3>();
    third->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame3");
    UIManager::CreateCustomAlert<AlertViewContentTemplate2>()->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame2");
    UIManager::CreateCustomAlert<AlertViewContentTemplate4>()->Content->mTxtContentStyledText->SetText("A text");
    Show("frame4");
    const auto window = UIManager::CreateView<AlertWindow>(ViewLayer::Popup);
    window->_text_alert_content->SetText("A question");
    window->_txt_1->SetText("A notice");
    Show("alertwindow");
}

// ---- questions with a price or a time ----

TEST_F(WindowsTest, APriceIsPaidBeforeItsAlertCloses) {
    auto alert = UIManager::CreateCustomAlert<CurrencyConfirmAlert>();
    alert->Content->ShowAlert("Finish this research now?", "Finish", 1250, "ui_gold");
    alert->Content->ShowLeftBtn("Cancel");
    alert->Content->SetButtonColorOverride(EnumTextStyleColorOverride::Warning);
    Frames(3);
    Picture("price");
    bool wasOpen = false;
    // The handle is read inside the callback, at the moment of the tap. It is still true there
    // only if the alert calls back before it closes.
    alert->Content->OnClickConfirmBtn = [&] { wasOpen = static_cast<bool>(alert); };
    Tap(alert->Content->Root()->Find("OffSetNde/Btns/IconNumBtn"));
    EXPECT_TRUE(wasOpen);
    EXPECT_FALSE(alert);
}

TEST_F(WindowsTest, AnOfferEndsWithItsTime) {
    auto alert = UIManager::CreateCustomAlert<CurrencyConfirmAlert>();
    alert->Content->ShowAlert("Attack again without waiting?", "Attack", 20);
    alert->Content->ShowLeftTime(100);
    // The second time replaces the first; if 100 went on counting, the list below would be
    // different.
    alert->Content->ShowLeftTime(3);
    std::vector<std::string> shown;
    // The limit of six ends the loop if the alert never closes; the comparison then fails instead
    // of the test hanging.
    while (alert && shown.size() < 6) {
        // Cuts off the first 17 characters and leaves the two digits of the seconds.
        shown.push_back(TextAt(alert->Content->Root(), "OffSetNde/Content/LeftTime").substr(17));
        if (shown.size() == 1) Picture("price_time");
        Run(1);
    }
    // Read at once and then after each second: 3 is seen twice, and the alert is gone before a
    // fifth reading. Zero is never shown.
    EXPECT_EQ(shown, (std::vector<std::string>{"03", "03", "02", "01"}));
}

TEST_F(WindowsTest, ANoticeCountsDownAndStays) {
    auto alert = UIManager::CreateCustomAlert<UITimeWithDesAlert>();
    int confirmed = 0;
    alert->Content->SetConfirmButton("", [&] { ++confirmed; });
    // No callback, so the button must be hidden, which is checked near the end.
    alert->Content->SetCancelButton("", nullptr);
    // 90002 seconds are a day (86400), an hour (3600) and 2 seconds, so the text begins at 1d
    // 01:00:02.
    alert->Content->ShowView("The servers are being maintained. [color=ffcf6b]Thank you[/color] for your patience.",
                             "Back in ", 90002);
    Ptr<Node> root = alert->Content->Root();
    Frames(3);
    Picture("time_notice");
    EXPECT_EQ(TextAt(root, "OffSetNode/Content/TimeDes"), "Back in 1d 01:00:02");
    Run(2);
    EXPECT_EQ(TextAt(root, "OffSetNode/Content/TimeDes"), "Back in 1d 01:00:00");
    // A second ShowView restarts the count in the same alert. Five seconds are more than its two,
    // so what follows shows the state after the end: the text rests at one second and the alert is
    // still open.
    alert->Content->ShowView("Soon.", "Back in ", 2);
    Run(5);
    EXPECT_EQ(TextAt(root, "OffSetNode/Content/TimeDes"), "Back in 00:00:01");
    EXPECT_FALSE(root->Find("OffSetNode/Btns/CancleBtn")->IsActive());
    // The tap does both, calling back once and closing the alert.
    Tap(root->Find("OffSetNode/Btns/ConfirmBtn"));
    EXPECT_EQ(confirmed, 1);
    EXPECT_FALSE(alert);
}

// ---- rewards ----

Ref<ItemPresenterInfo> Thing(const char* icon, int64_t count, int32_t color) {
    // The things differ in icon, count and colour only; Id, name and description are the same for
    // all.
    Ref<ItemPresenterInfo> info = Make<ItemPresenterInfo>();
    info->Id = 1;
    info->SetIcon(icon);
    info->SetName("Crate of supplies");
    info->SetDesc("Opens into wood, food and iron.");
    info->Count.SetValue(count);
    info->mColor = color;
    return info;
}

// Each call makes new objects, so a test can't change the things of another. The second has a
// count of 0, for the cards that hide their number.
ItemPresenterInfoList Things() {
    return {Thing("ui_wood", 12000, 1), Thing("ui_food", 0, 2),   Thing("ui_iron", 5, 3),
            Thing("ui_stone", 40, 4),   Thing("ui_gold", 250, 5), Thing("CommonToastIcon", 1, 0)};
}

TEST_F(WindowsTest, RewardsAreListedOverTheButton) {
    auto priced = UIManager::CreateCustomAlert<UIRewardListAlert>();
    // Both alerts below count into this, so it reaches 2 at the end.
    int calls = 0;
    priced->Content->ShowAlert("Move your city? You will get", "Move", Things(), [&] { ++calls; }, 500, "ui_gold");
    // One less than the price of 500.
    priced->Content->SetCurHaveCount(499);
    Frames(3);
    Picture("reward_list");
    Ptr<Node> cards = priced->Content->Root()->Find("ItemContainer");
    ASSERT_EQ(cards->ChildCount(), 6u);
    // The second card is the thing with a count of 0.
    EXPECT_FALSE(cards->Child(1)->Find("holder/txtCardAmount2")->IsActive()) << "nothing has no number";
    // Called again on the open alert: the six cards give way to one. It is the same thing with a
    // count of 0, but the last argument makes its number visible.
    priced->Content->ShowAlert("Move", "Move", {Things()[1]}, [&] { ++calls; }, 500, "", true);
    Frames(2);
    ASSERT_EQ(cards->ChildCount(), 1u);
    EXPECT_TRUE(cards->Child(0)->Find("holder/txtCardAmount2")->IsActive());
    Tap(priced->Content->Root()->Find("Btns/ConfirmBtn"));
    EXPECT_EQ(calls, 1);

    auto plain = UIManager::CreateCustomAlert<UIRewardShowAlert>();
    plain->Content->ShowView("Recycling it gives back", "Recycle", Things(), [&] { ++calls; });
    Frames(3);
    Picture("reward_show");
    Tap(plain->Content->Root()->Find("OffSetNode/Btns/ConfirmBtn"));
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(plain);
}

TEST_F(WindowsTest, ReceivedRewardsFillUpToThreeLines) {
    // A line holds four cards and is 182 high. Five cards need two lines (364) and twelve need
    // three (546). Thirteen would need a fourth, so the height stays at 546 and scrolling is
    // turned on.
    for (auto [count, height, scrolls] :
         {std::tuple{4, 182.0f, false}, {5, 364.0f, false}, {12, 546.0f, false}, {13, 546.0f, true}}) {
        ItemPresenterInfoList list;
        // The six things repeat until the list has count entries.
        for (int i = 0; i < count; ++i) list.push_back(Things()[i % 6]);
        Ref<UIGetRewardsAlert> body = UIManager::CreateGetRewardListAlert(list);
        Frames(3);
        Picture("received_" + std::to_string(count));
        Ptr<Node> area = body->Root()->Find("mItemList");
        EXPECT_EQ(area->Size().y, height) << count;
        EXPECT_EQ(area->Get<ScrollArea>()->IsEnabled(), scrolls) << count;
        if (scrolls) {
            const Vector2 finger = ScreenPoint(area);  // between two cards
            Input::FingerDown(finger);
            // Eleven moves of the finger, from 0 to 200 in steps of 20, with a frame after each,
            // so that it counts as a drag and not as a jump.
            for (float way = 0; way <= 200; way += 20) Input::FingerMove(finger + Vector2{0, way}), Frame();
            Input::FingerUp(finger + Vector2{0, 200});
            Run(1);
            // A tap closes this alert, so it must still be there after the finger is lifted.
            ASSERT_TRUE(body) << "a drag isn't a tap";
            // The bound lies well below the 200 that the finger went, as the content needn't
            // follow it by the full way.
            EXPECT_GT(area->Get<ScrollArea>()->Content()->AnchoredPosition().y, 100);
        }
        int closed = 0;
        // Counts the closings, so that a second call for the same alert would be noticed.
        body->OnDestroyListen = [&] { ++closed; };
        Tap(body->Root()->Find("txtTapContinueTip"));
        EXPECT_EQ(closed, 1);
    }
}

TEST_F(WindowsTest, GoldShinesBeforeItsButtonComes) {
    auto alert = UIManager::CreateCustomAlert<UIGetGoldenAlert>();
    Ptr<Node> panel = alert->Content->Root()->Find("BG");
    // The panel is hidden at 2 seconds and there at 2.3, so it must come in between.
    Run(2);
    EXPECT_FALSE(panel->IsActive());
    Run(0.3);
    EXPECT_TRUE(panel->IsActive());
    Picture("golden");
    alert->Close();
    alert = UIManager::CreateCustomAlert<UIGetGoldenAlert>();
    // Without the animation the panel is there at once, with no time passing before the check.
    alert->Content->ShowNoAnimation();
    EXPECT_TRUE(alert->Content->Root()->Find("BG")->IsActive());
}

TEST_F(WindowsTest, APackIsListedAndItsThingsExplained) {
    RewardListCommon::Open("Crate of supplies", Things());
    Frames(3);
    Picture("pack");
    // FindDeep looks at every depth, so this taps a thing inside the pack without knowing the path
    // to it.
    Tap(Layer(ViewLayer::Popup)->FindDeep("itempresenter"));
    Frames(3);
    Picture("pack_thing");
    Ptr<Node> tip = Layer(ViewLayer::Popup)->FindDeep("qiandaotips");
    ASSERT_TRUE(tip != nullptr);
    Tap(tip->FindDeep("itempresenter"));
    // The pack and the explanation make two alerts. A third would mean that the thing in the
    // explanation can be tapped open too.
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 2u) << "what is explained isn't explained again";
    UIManager::CloseAllView();

    auto more = UIManager::CreateCustomAlert<RewardMoreItemListView>();
    // Unlike other buttons here, this one calls back and leaves the alert open.
    int taken = 0;
    more->Content->SetData(Things(), [&] { ++taken; });
    Frames(3);
    Picture("pack_more");
    Tap(more->Content->Root()->Find("NodeTrans/NodeBottom/ConfirmBtn"));
    EXPECT_EQ(taken, 1);
    EXPECT_TRUE(more);
    // Set again without a callback, the same alert hides its button.
    more->Content->SetData(Things());
    EXPECT_FALSE(more->Content->Root()->Find("NodeTrans/NodeBottom/ConfirmBtn")->IsActive());
}

TEST_F(WindowsTest, ARowWithoutRoomEndsInACellForTheRest) {
    auto alert = UIManager::CreateCustomAlert<AlertViewContentTemplate2>();
    Ptr<Node> row = alert->Content->_Content;
    // Empties the row first, so that each count stands for one call. The things are six each time;
    // only the room for them changes.
    auto show = [&](int count) {
        alert->Content->RemoveSubitemsFromNode(row);
        UIManager::ShowRewardListWithMore(alert->Content, row, Things(), {96, 96}, count);
        return row->ChildCount();
    };
    EXPECT_EQ(show(0), 0u);
    EXPECT_EQ(show(6), 6u);
    // Six things fit into six places, so no cell for the rest is needed.
    EXPECT_FALSE(row->Find("moreitemcell"));
    // The cell for the rest takes one of the four places, which leaves three for things.
    EXPECT_EQ(show(4), 4u);
    EXPECT_EQ(row->Find("moreitemcell/mIn")->LocalScale().x, 1.2f);
}

// ---- tables of effects ----

TEST_F(WindowsTest, EffectsAreListedLevelByLevel) {
    // The expected strings below are made of these texts; {0} takes the number that stands next to
    // the key.
    LocalizationService::Instance().SetText("level", "Level");
    LocalizationService::Instance().SetText("effect", "Effect");
    LocalizationService::Instance().SetText("7001", "Troops {0}");
    LocalizationService::Instance().SetText("7002", "New unit");
    // A cell is a pair of key and number. Key 7001 with 1 becomes "Troops 1", and 7002 with -1
    // shows its text alone. With -9999 there is no text and the number counts in hundredths: 1250
    // becomes 12.5 and 5 becomes 0.05. The empty line in the middle must leave no trace in the
    // result.
    const Information table{.Title = {"level", "effect", "effect"},
                            .Lines = {{{7001, 1}, {-9999, 1250}, {7002, -1}}, {}, {{7001, 2}, {-9999, 5}}}};
    using Texts = std::vector<std::string>;
    // Makes one string of each line, to be compared at a glance: a title in brackets, otherwise
    // the first cell, then the others, each after a bar.
    auto textsOf = [](const IContentAnalyzor& analyzor) {
        Texts texts;
        for (const SmallMoreDetailItemData& line : analyzor.Analysis()) {
            texts.push_back(line.IsTitle ? "[" + line.Title + "]" : line.ItemName);
            for (const std::string& content : line.ContentList) texts.back() += "|" + content;
        }
        return texts;
    };
    ScienceSmallMoreDetailViewAnalyzor science("Armour", table);
    EXPECT_EQ(textsOf(science), (Texts{"Level|Effect|Effect", "Troops 1|12.5%|New unit", "Troops 2|0.05%"}));
    SimpleSmallMoreDetailViewAnalyzor simple("Armour", table, EnumEffShowType::Absolute);
    // Has a line for the title before the same table, and with Absolute the numbers go without a
    // percent sign.
    EXPECT_EQ(textsOf(simple),
              (Texts{"[Armour Details]", "Level|Effect|Effect", "Troops 1|12.5|New unit", "Troops 2|0.05"}));
    // An empty table gives no lines at all, not even the title.
    EXPECT_TRUE(textsOf(SimpleSmallMoreDetailViewAnalyzor("Armour", {}, EnumEffShowType::Percent)).empty());

    auto alert = UIManager::CreateCustomAlert<SmallMoreDetailView>(ViewLayer::Tips);
    alert->Content->SetAnalyzor(simple);
    Frames(3);
    Picture("effects");
}

// ---- names ----

// The server's answers come when the test says so.
struct CityName : ChangeNickName {
    void InitData() override {
        // The base comes first, so that the item set here is the one that stays.
        ChangeNickName::InitData();
        mRenameItem = {0, "item-7", 100};
    }
    std::string GetTitleName() override { return "Name of your city"; }
    void SendCheckCommand(const std::string& name, Callback<SFSObject> callback) override {
        // Only remembered, so a test can answer late, out of turn or not at all.
        asked.emplace_back(name, callback);
    }
    void SendFreeCommand(const std::string& name) override { sent.push_back(name); }
    void SendUseItemCommand(const std::string& name, const std::string& item) override {
        // A name sent for an item can be told from one sent free by its text.
        sent.push_back(name + " for " + item);
    }
    // Index counts the questions in the order they were asked, from 0, and must be one that was
    // asked. In this test an exist of 0 means that the name is free and -1 that it is taken.
    void Answer(size_t index, int exist, int length) {
        SFSObject reply;
        reply.PutInt("exist", exist);
        reply.PutInt("length", length);
        asked[index].second(reply);
    }
    std::vector<std::pair<std::string, Callback<SFSObject>>> asked;
    std::vector<std::string> sent;
};

TEST_F(WindowsTest, ANameIsCheckedBeforeItIsPaid) {
    auto alert = UIManager::CreateCustomAlert<CityName>();
    CityName& body = *alert->Content;
    Ptr<Node> root = body.Root();
    Ptr<InputField> field = root->GetBelow<InputField>();
    Ptr<Node> pay = root->Find("TransNode/BottomNode/ConfirmIconBtn");
    auto message = [&] { return TextAt(root, "TransNode/CenterNode/m_msgLabel"); };
    // Each name breaks one rule, and the message names the character at fault. In "A,da)" that is
    // the bracket, although a plain comma comes before it; the wide comma of the last name is
    // refused.
    for (auto [name, said] : {std::pair{"A", "A name has 2 to 16 letters."},
                              {"(Ada", "A name can't begin with ("},
                              {"A,da)", "A name can't contain )"},
                              {"Ada，", "A name can't contain ，"}}) {
        field->SetText(name);
        EXPECT_EQ(message(), said);
    }
    // A name that breaks a rule is turned down without asking the server.
    EXPECT_TRUE(body.asked.empty());
    // A result of 0 means that the field drops the character.
    EXPECT_EQ(field->onValidateInput("Ada", 3, U'\U0001F600'), 0u) << "no emoji";

    // Two questions are now open, 0 for "Ada" and 1 for "Adam", and the field holds "Adam".
    field->SetText("Ada");
    field->SetText("Adam");
    body.Answer(0, 0, 3);
    Tap(pay);
    // The one alert is the rename window itself. If the late answer had counted for "Adam", the
    // tap would have opened another above it.
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1u) << "the answer was for another name";
    body.Answer(1, -1, 4);
    EXPECT_EQ(message(), "This name is taken.");
    // Asked again as question 2, although an answer for this name has already come.
    field->SetText("Ada");
    body.Answer(2, 0, 3);
    field->SetText("Adam");
    // "Adam" was answered as taken, and that is remembered, so no fourth question goes out.
    EXPECT_EQ(body.asked.size(), 3u) << "known to be taken";
    // This one is question 3.
    field->SetText("Ada");
    body.Answer(3, 0, 3);
    // Of the 16 letters allowed, "Ada" uses 3, which leaves 13.
    EXPECT_EQ(message(), "This name is free. 13 characters left.");
    Frames(3);
    Picture("rename");

    // The button is called directly and not through a tap on the screen. It opens a question above
    // the rename window, whose ConfirmBtn is tapped next.
    pay->Find("ControlNode")->Get<Button>()->OnPointerClick(nullptr);
    Frames(2);
    Tap(UIManager::AlertViewManager().GetTopView()->Root()->FindDeep("ConfirmBtn"));
    // Neither of the two commands that would send the name has been called.
    EXPECT_TRUE(body.sent.empty());
    EXPECT_EQ(UIManager::AlertViewManager().GetTopView()->Root()->Name(), "ConfirmDialogSimple")
        << "nobody has gold here";
}

// ---- blank views ----

struct Friends : CommonEmptyBaseView {
    void OnInitializeComponent() override {
        // Runs first, as the tabs and red dots are used right after it.
        CommonEmptyBaseView::OnInitializeComponent();
        mPageTabs->InitTabs({"Friends", "Requests", "Blocked"});
        for (int tab = 0; tab < 3; ++tab) mRedDotPlaces[tab]->SetActive(true);
        // All three places are active, but only the second tab, "Requests", gets its dot.
        mRedDots[1]->SetActive(true);
    }
};

TEST_F(WindowsTest, BlankViewsAreDrawn) {
    Ref<Friends> view = UIManager::CreateActionBarView<Friends>();
    ASSERT_TRUE(view);
    Show("tabs");
    auto blank = UIManager::CreateActionBarView<UIActionBarTemplateWithTab>();
    // Checks the vector that is bound from a single path.
    EXPECT_EQ(blank->_arr_ToggleButton.size(), 4u);
    // These only ask that the nodes were bound; the views have no content of their own.
    EXPECT_TRUE(blank->mFooter && UIManager::CreateActionBarView<UIActionBarTemplate>()->_Center);
    EXPECT_TRUE(UIManager::CreateView<UIViewTemplate>(ViewLayer::Popup)->mHeader);
}

TEST_F(WindowsTest, PresetsOfTheTopBarFollowEachOther) {
    UIManager::CreateActionBarView<UIActionBarViewTest>();
    // Asks each time, because the view on top changes with every step.
    auto top = [] { return UIManager::ActionBarViewMgr().GetTopView(); };
    // The button leads from the first view to the second and from there to the third.
    for (const char* name : {"UIActionBarViewTest2", "UIActionBarViewTest3"}) {
        Frames(3);
        Tap(top()->Root()->Find("Buttons/NextBtn"));
        EXPECT_EQ(top()->Name(), name);
    }
    Frames(3);
    Picture("presets");
    // The last of the row has no buttons, so the way back begins with the back key. That uncovers
    // the second view, whose CloseBtn then leads to the first.
    EXPECT_FALSE(top()->Root()->Find("Buttons")->IsActive());
    UIManager::OnKeyBack();
    Frames(2);
    Tap(top()->Root()->Find("Buttons/CloseBtn"));
    EXPECT_EQ(top()->Name(), "UIActionBarViewTest");
}

// ---- tips ----

class TipsTest : public WindowsTest {
protected:
    // Looks at direct children of the layer only. Idle tips lie one level deeper, in the
    // container, and a HUD tip lies below its own parent, so neither is counted.
    static std::vector<Ref<Node>> Shown() {
        std::vector<Ref<Node>> shown;
        for (const Ref<Node>& child : Layer(ViewLayer::Tips)->Children())
            if (child->Name() == "uitips" && child->IsActive()) shown.push_back(child);
        return shown;
    }
    static size_t Idle() {
        Ptr<Node> container = Layer(ViewLayer::Tips)->Find("TipsContainer");
        // There is no container before the first tip or after ReleaseTipsPool, which counts as no
        // idle tips.
        return container ? container->ChildCount() : 0;
    }
};

TEST_F(TipsTest, ATipRisesFadesAndIsUsedAgain) {
    UITips::PopupTip("+500", 28, 1);
    ASSERT_EQ(Shown().size(), 1u);
    // Kept to show further down that the same node is used again.
    Ref<Node> tip = Shown()[0];
    EXPECT_EQ(tip->AnchoredPosition(), (Vector2{0, -300}));
    Run(0.5);
    Picture("floating_tip");
    Run(0.5);
    // The move of one second is over: 200 above the start at -300.
    EXPECT_EQ(tip->AnchoredPosition(), (Vector2{0, -100}));
    Run(0.6);
    // At 1.6 seconds the fade has run for 0.6 of its 0.68, so about 0.12 is left.
    EXPECT_LT(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 0.2f);
    // At 1.8 seconds it is past its end at 1.68.
    Run(0.2);
    EXPECT_EQ(Shown().size(), 0u);
    UITips::ShowTip("The gate is closed", 28, 2);
    ASSERT_EQ(Shown().size(), 1u);
    EXPECT_EQ(Shown()[0], tip);
    // The fade before left the text invisible, so the alpha must have been set back on the way
    // through the pool.
    EXPECT_EQ(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 1);
    Run(2.1);
    EXPECT_EQ(Idle(), 1u);
}

TEST_F(TipsTest, TenTipsAreKept) {
    // More than the pool keeps, and each is over after 0.88 seconds.
    for (int i = 0; i < 12; ++i) UITips::PopupTip("+1", 28, 0.2f);
    EXPECT_EQ(Shown().size(), 12u);
    // Waits a second, doesn't move and then fades, so it lasts 1.68 seconds and is still on the
    // screen when the pool is released.
    UITips::PopupTip("late", 28, {0, 0}, {0, 0}, 0, 1);
    Run(1);
    // Twelve came back and two of them were too many.
    EXPECT_EQ(Idle(), 10u);
    UITips::ReleaseTipsPool();
    EXPECT_EQ(Idle(), 0u);
    Run(1);
    // The late tip ended after the release, so a new container was made for it.
    EXPECT_EQ(Idle(), 1u) << "one that was on the screen came back";
}

TEST_F(TipsTest, TheUniqueTipReplacesItsText) {
    UITips::PopupTipWithUnique("Level 2", 28, {0, 0}, {0, 100}, 1);
    Run(0.1);
    Ref<Node> tip = Shown()[0];
    EXPECT_GT(tip->AnchoredPosition().y, 0);
    UITips::PopupTipWithUnique("Level 3", 28, {0, 0}, {0, 100}, 1);
    // Still one tip: the second call took over the first in mid-flight and put it back to its
    // start.
    ASSERT_EQ(Shown().size(), 1u);
    EXPECT_EQ(TextAt(tip, "Text"), "Level 3");
    EXPECT_EQ(tip->AnchoredPosition().y, 0);
    // One second of flight and half a second of fade are over by then.
    Run(1.6);
    EXPECT_EQ(tip->AnchoredPosition().y, 100);
    EXPECT_EQ(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 0);
    // The next call must notice that the node is gone and make another tip.
    Destroy(tip);
    UITips::PopupTipWithUnique("Level 4", 28, {0, 0}, {0, 100}, 0);
    EXPECT_EQ(TextAt(Shown()[0], "Text"), "Level 4");
    Run(0.1);
    EXPECT_EQ(Shown()[0]->AnchoredPosition().y, 100) << "without a time it stands at its end";
}

TEST_F(TipsTest, AHudTipGrowsSinksAndEndsWithItsNode) {
    // A node of its own on another layer, which can be destroyed without touching the tips'
    // container.
    Ref<Node> hud = Node::CreateRect("hud", Layer(ViewLayer::Hud));
    UITips::PopupTipForHUD(hud, "-120", 28, {1, 0.4f, 0.3f, 1}, {0, 0}, {0, 60});
    Ref<Node> tip = hud->Child(0);
    // No frame has passed yet, so the scale of 0 was set by the call itself.
    EXPECT_EQ(tip->LocalScale().x, 0);
    // Growing takes 0.3 seconds; after it the tip stands still at its full size.
    Run(0.35);
    EXPECT_EQ(tip->LocalScale().x, 1);
    EXPECT_EQ(tip->AnchoredPosition().y, 60);
    // At 1.35 seconds it has been sinking since 0.8, and at 1.95 it is past its end at 1.8 and
    // back in the pool.
    Run(1);
    EXPECT_LT(tip->AnchoredPosition().y, 60);
    Run(0.6);
    EXPECT_EQ(Idle(), 1u);
    // Takes the idle tip out of the pool again, so destroying hud takes that tip along and none
    // comes back.
    UITips::PopupTipForHUD(hud, "-120", 28, {1, 0.4f, 0.3f, 1}, {0, 0}, {0, 60});
    Destroy(hud);
    Run(2);
    EXPECT_EQ(Idle(), 0u);
    // The loss of a tip must not stop the pool from giving out another.
    UITips::PopupTip("+500", 28, 1);
    EXPECT_EQ(Shown().size(), 1u);
}

}  // namespace
