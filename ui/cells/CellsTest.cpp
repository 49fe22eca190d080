/*
 * Tests the small parts that other views are built from: slide bars, detail rows, stock displays,
 * flying effects, the player's head, ranks, upgrade needs and troops. The fixture puts a board on
 * the screen, and Add creates a part on it. A test then gives the part data, lets frames or
 * seconds pass, and reads texts and visibility back from the nodes by their paths. Many tests also
 * change the data afterwards, to see that the part follows it, or bind it anew, to see that
 * nothing of the old data stays. Picture is called at moments worth looking at.
 */
#include "app/KelSystemManager.h"
#include "app/audio/UIPlayAudio.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/ArmyModel.h"
#include "config/test/TestTables.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/InputField.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/bars/UIActionBar.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/ActivityRankRewardItemCommon.h"
#include "ui/cells/CommonUpgradeCellItem.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/FlyEffects.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/cells/ResourceBar.h"
#include "ui/cells/SlideBars.h"
#include "ui/cells/SmallCells.h"
#include "ui/cells/SoldierInfoNode.h"
#include "ui/cells/UserNodeItem.h"
#include "ui/core/GalleryTest.h"
#include "ui/style/StyledText.h"

namespace {

class CellsTest : public GalleryTest {
protected:
    void SetUp() override {
        GalleryTest::SetUp();
        mBoard = Node::CreateRect("board", Agent::windows(), {600, 1000});
        mBoard->Add<Image>()->SetColor({0.106f, 0.149f, 0.22f, 1});
        Ptr<VerticalLayout> column = mBoard->Add<VerticalLayout>();
        column->Spacing = 8;
        // The column only places the parts below each other; it leaves them the size they have.
        column->ControlsWidth = column->ControlsHeight = column->ExpandsHeight = false;
        column->ChildAnchor = TextAnchor::UpperCenter;
    }
    template <class T>
    Ref<T> Add() {
        return UIItem::Create<T>(mBoard);
    }
    static std::string TextAt(Ptr<Node> root, const char* path) { return root->Find(path)->Get<Text>()->GetText(); }
    // Asks for the whole tree, so a node below a hidden parent counts as hidden too. The path must
    // lead to a node, because the result of Find is used unchecked.
    static bool IsShown(Ptr<UIItem> item, const char* path) { return item->Root()->Find(path)->IsActiveInTree(); }
    Ptr<Node> mBoard;
};

// ---- slide bars ----

template <class Bar>
struct Heard {
    // The listener holds the address of this object, so it must stay where it is for as long as
    // the bar can report.
    explicit Heard(const Ref<Bar>& bar) : bar(bar), field(bar->Root()->template GetBelow<InputField>()) {
        bar->SetValueChangeListener([this](int32_t value) { values.push_back(value); });
    }
    // Empties the list as well, so each check sees only what was reported since the last one.
    std::vector<int32_t> Take() { return std::exchange(values, {}); }
    // Setting the text and ending the edit are two steps; the second is told by hand, as nobody
    // types here.
    void Type(const std::string& text) {
        field->SetText(text);
        field->onEndEdit.Invoke(text);
    }
    void Press(const char* button) { bar->Root()->Find(button)->template Get<Button>()->OnPointerClick(nullptr); }
    // The position is a share of the range, not a value: 0.5 in a range from 0 to 3 stands for
    // 1.5.
    void Drag(double position) { bar->Root()->template GetBelow<Slider>()->SetValue(position); }
    Ref<Bar> bar;
    Ref<InputField> field;
    std::vector<int32_t> values;
};
using Values = std::vector<int32_t>;

TEST_F(CellsTest, ASlideBarChoosesAQuantity) {
    Ref<SlideBarWithButton> bar = Add<SlideBarWithButton>();
    Heard heard(bar);
    bar->SetSliderRange(0, 1'000'000'007);
    bar->SetValue(1'234'567);
    Frames(2);
    Picture("slidebar");
    EXPECT_EQ(heard.Take(), Values{1'234'567});
    EXPECT_EQ(bar->Text(), "1,234,567");
    heard.field->ActivateInputField();
    Frames(1);
    EXPECT_EQ(heard.field->GetSelectedString(), "1,234,567") << "the next digit begins another number";
    heard.field->DeactivateInputField();
    // Drops what setting up the field may have reported, so that the next check begins with an
    // empty list.
    heard.Take();
    heard.Type("1,234,5678");  // a digit more, behind what stood there
    // The separators are dropped wherever they stand, and the digits are read as one number.
    EXPECT_EQ(heard.Take(), Values{12'345'678});
    heard.Press("Bar/Button_R");
    heard.Press("Bar/Button_L");
    heard.Press("Bar/Button_L");
    EXPECT_EQ(heard.Take(), (Values{12'345'679, 12'345'678, 12'345'677}));
    // An empty field counts as 0, and the listener hears of it.
    heard.Type("");
    EXPECT_EQ(heard.Take(), Values{0});
    // This number doesn't fit into 32 bits. It ends at the maximum instead of wrapping round.
    heard.Type("9999999999999");
    EXPECT_EQ(heard.Take(), Values{1'000'000'007});
    // The bar is at its maximum, so neither the button nor the same value set again is reported.
    heard.Press("Bar/Button_R");
    bar->SetValue(1'000'000'007);
    EXPECT_EQ(heard.Take(), Values{}) << "nothing changed";
    // The text follows, but the listener isn't told.
    bar->SetSilently(0, 9, 4);
    EXPECT_EQ(bar->Text(), "4");
    EXPECT_EQ(heard.Take(), Values{});

    bar->SetSliderRange(0, 3);
    heard.Drag(0.5);
    EXPECT_EQ(heard.Take(), Values{2}) << "halves go to the even number";
    heard.Type("2");
    // 0.84 of 3 is 2.52, which rounds to 3.
    heard.Drag(0.84);
    EXPECT_EQ(heard.Take(), (Values{2, 3})) << "a typed value that moves nothing leaves the next drag alone";

    // With a single possible value the button does nothing, and a typed 7 is replaced by 5 without
    // a report.
    bar->SetSliderRange(5, 5);
    bar->SetValue(5);
    heard.Take();
    heard.Press("Bar/Button_L");
    heard.Type("7");
    EXPECT_EQ(heard.Take(), Values{});
    EXPECT_EQ(bar->Text(), "5");
    // The value 1 is again at the low end of the range, so the text has to change although the
    // handle doesn't move.
    bar->SetSliderRange(1, 10);
    bar->SetValue(1);
    EXPECT_EQ(bar->Text(), "1") << "the handle stays where it was";
    EXPECT_EQ(heard.Take(), Values{1});
}

TEST_F(CellsTest, ASlideBarOfARowStepsDownFromTheHighest) {
    Ref<TableViewSlideBarWithButton> bar = Add<TableViewSlideBarWithButton>();
    Heard heard(bar);
    bar->SetSliderRange(0, 10);
    bar->SetStep(3);
    // The steps are counted down from 10: 10, 7, 4, 1, and what is left goes to 0. From 0 the
    // first press therefore reaches 1, and the fifth finds the bar at its end.
    for (int i = 0; i < 5; ++i) heard.Press("Bar/Button_R");
    EXPECT_EQ(heard.Take(), (Values{1, 4, 7, 10}));
    // 5 isn't one of the steps, so the bar goes to 4. A typed 11 is above the range and becomes
    // 10.
    heard.Type("5");
    EXPECT_EQ(bar->Value(), 4);
    heard.Type("11");
    EXPECT_EQ(heard.Take(), (Values{4, 10}));
    bar->SetSliderRange(0, 2'000'000'000);
    bar->SetStep(1);
    // A step of 0 mustn't break the bar: it still takes 7 exactly.
    bar->SetStep(0);
    bar->SetValue(7);
    EXPECT_EQ(heard.Take(), Values{7});
    bar->SetSliderRange(4, 4);
    heard.Take();
    heard.Press("Bar/Button_L");
    EXPECT_EQ(heard.Take(), Values{});
    // The value is still 4 from the range before, and the bar moves by 1 again, so one press gives
    // 5.
    bar->SetSliderRange(0, 10);
    bar->SetInteractable(true);
    heard.Press("Bar/Button_R");
    EXPECT_EQ(heard.Take(), Values{5});
}

// ---- detail rows ----

struct Plain : InfoDetailsInfo {
    std::string GetDetailsStr() const override { return "Troop capacity"; }
};
// The bases tell the row what it can show. This one adds an icon, a single value and a background
// to the description.
struct OneValue : Plain, IDetailsIcon, IDetailsOneValue, IDetailsDefaultTextureBG {
    std::string value = "1,250";
    std::string GetIconStr() const override { return "icon_gold"; }
    std::string GetValueStr() const override { return value; }
};
// Here the icon can be pressed, and two values stand side by side. Whoever uses the icon's action
// must set pressed first, as the callback counts through it.
struct TwoValues : Plain, IDetailsActionIcon, IDetailsTwoValue, IDetailsAppendSprType, IDetailsGrayValue {
    std::string before = "100", after = "120";
    int* pressed = nullptr;
    bool gray = false;
    std::string GetIconStr() const override { return "ui_gold"; }
    Callback<> GetIconAction() const override {
        // Copies the pointer and not the object, so the callback needs only the counter to be
        // alive.
        return [pressed = pressed] { ++*pressed; };
    }
    std::string GetFirValue() const override { return before; }
    std::string GetSecValue() const override { return after; }
    EnumDetailsAppendSprType GetAppendSprType() const override { return EnumDetailsAppendSprType::Yes; }
    bool GetGrayValue() const override { return gray; }
};
// A list's own cell.
struct OfficeCell : InfoDetailCell, IDetailsAppendItem, IDetailsCustomCell {
    bool isTitle = false;
    // Both items are made below the given parent and returned together. The help button gets no
    // action.
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override {
        Ref<InfoDetailsStarItem> star = AddSubitemToNode<InfoDetailsStarItem>(parent);
        star->SetData("3", false);
        Ref<InfoDetailsBtnItem> help = AddSubitemToNode<InfoDetailsBtnItem>(parent);
        help->SetData(ButtonStyleEnum::IconButtonSquareSmallHelp, InfoDetailsBtnItem::EnumType::en50X50, nullptr);
        return {star, help};
    }
    Ref<UIItem> GetCustomCell(Ptr<Node> parent) override {
        // Null means that the row shows its usual parts; an item takes their place.
        if (!isTitle) return nullptr;
        return AddSubitemToNode<InfoDetailsSprItem>(parent);
    }
};

TEST_F(CellsTest, ADetailRowShowsWhatItsDataCanTell) {
    Ref<InfoDetailCell> cell = Add<InfoDetailCell>();
    // An odd index, but still no background: this data doesn't have the base that asks for one.
    cell->Binding(Make<Plain>(), 1);
    EXPECT_EQ(TextAt(cell->Root(), "NodeInfo/NodeDesc/LblDesc"), "Troop capacity");
    for (const char* part : {"NodeInfo/SprInfoNode", "NodeSubject/NodeOneValue", "NodeSubject/NodeTwoValue",
                             "NodeSubject/NodeAppend", "NodeCustom"})
        EXPECT_FALSE(IsShown(cell, part)) << part;
    EXPECT_FALSE(cell->Root()->Get<Image>()->IsEnabled());

    Ref<OneValue> one = Make<OneValue>();
    Ref<InfoDetailCell> second = Add<InfoDetailCell>();
    // The same data is bound at an even and then at an odd index, so only the index can make the
    // difference.
    second->Binding(one, 0);
    EXPECT_FALSE(second->Root()->Get<Image>()->IsEnabled());
    second->Binding(one, 1);
    EXPECT_TRUE(second->Root()->Get<Image>()->IsEnabled()) << "every second row has a background";
    EXPECT_TRUE(IsShown(second, "NodeSubject/NodeOneValue"));

    int pressed = 0;
    Ref<TwoValues> two = Make<TwoValues>();
    two->pressed = &pressed;
    Ref<InfoDetailCell> third = Add<InfoDetailCell>();
    third->Binding(two, 2);
    Ref<OfficeCell> office = Add<OfficeCell>();
    // The same data as in the third row, but this cell also brings items to append. That is what
    // decides about the extra picture checked below.
    office->Binding(two, 3);
    Ref<TwoValues> gray = Make<TwoValues>();
    gray->gray = true;
    gray->pressed = &pressed;
    Ref<InfoDetailCell> last = Add<InfoDetailCell>();
    last->Binding(gray, 4);
    Frames(3);
    Picture("details");
    Tap(third->Root()->Find("NodeInfo/SprInfoNode/SprInfoIcon"));
    EXPECT_EQ(pressed, 1);
    EXPECT_TRUE(IsShown(office, "NodeSubject/NodeAppend/SprAppendNode"));
    EXPECT_FALSE(IsShown(third, "NodeSubject/NodeAppend/SprAppendNode")) << "only beside what the list appends";

    office->isTitle = true;
    // A cell is bound again with the same data, now as a title: the custom item appears and the
    // usual part is hidden.
    office->Binding(two, 3);
    EXPECT_TRUE(IsShown(office, "NodeCustom/infodetailsspritem"));
    EXPECT_FALSE(IsShown(office, "NodeInfo"));
    office->isTitle = false;
    // Without a second value the first one stays, and the arrow between them goes. The custom item
    // of the last binding must be gone as well.
    two->after.clear();
    office->Binding(two, 3);
    EXPECT_FALSE(office->Root()->Find("NodeCustom/infodetailsspritem"));
    EXPECT_TRUE(IsShown(office, "NodeSubject/NodeTwoValue/LblValue1"));
    EXPECT_FALSE(IsShown(office, "NodeSubject/NodeTwoValue/SprArrow"));

    // The new data has an icon without an action, so a tap on it mustn't reach the callback of the
    // old data.
    third->Binding(one, 2);
    Tap(third->Root()->Find("NodeInfo/SprInfoNode/SprInfoIcon"));
    EXPECT_EQ(pressed, 1) << "the next row doesn't answer for the last one";
    // 3 is not a size that the item knows. It throws instead of returning one.
    EXPECT_THROW(InfoDetailsBtnItem::GetSize(InfoDetailsBtnItem::EnumType(3)), std::out_of_range);
}

// ---- the player's stock ----

struct StockView : UIActionBarBaseView {
    StockView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
    void OnCreateProvider() override {
        // The base class goes first; then the provider gets its type and a shop button on the
        // right.
        UIActionBarBaseView::OnCreateProvider();
        ActionProvider->SetType(EProviderType::MATERIAL_BACK, *this);
        ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::SHOP);
    }
};

TEST_F(CellsTest, TheTopBarHasTheStock) {
    UIManager::CreateActionBarView<StockView>();
    Run(0.4);
    Picture("stock_bar");
    // Searched from the root of all windows, because the test holds no reference to the view it
    // created.
    EXPECT_TRUE(Agent::windows()->FindDeep("gameui_resbaritem") && Agent::windows()->FindDeep("goldnewnode"));
}

TEST_F(CellsTest, TheStockIsShownAsItChanges) {
    ResourceInfoModel stock;
    stock.GetResPropertyByType(EnumWorldResourceType::Wood).SetValue(999);
    stock.GetResPropertyByType(EnumWorldResourceType::Iron).SetValue(1'550);
    Ref<GameUI_ResBarItem> bar = Add<GameUI_ResBarItem>();
    Ref<GoldNewNode> gold = Add<GoldNewNode>();
    bar->ShowStock(stock);
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_woodBarNode/m_wood"), "999");
    // The short form cuts and doesn't round: 1,550 becomes 1.5K, and 123,456,789 below becomes
    // 123.4M.
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_ironBarNode/m_iron"), "1.5K");
    EXPECT_EQ(TextAt(gold->Root(), "GoldText"), "0");
    // Set after ShowStock, and without another call to it: the bar follows the model by itself.
    stock.GetResPropertyByType(EnumWorldResourceType::Food).SetValue(123'456'789);
    gold->SetGoldText(1'234'567);
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_foodBarNode/m_food"), "123.4M");
    EXPECT_EQ(TextAt(gold->Root(), "GoldText"), "1,234,567");
    Run(0.4);
    Picture("stock");
}

TEST_F(CellsTest, ResourcesFlyToTheirPlace) {
    std::vector<std::string> heard;
    // Puts the names of the sounds into a list, so that the test can compare what was played.
    UIPlayAudio::sDoPlayAudio() = [&](const std::string& sound) {
        heard.push_back(sound);
        return 0;
    };
    Ref<FlyResourceEffect> effect = Add<FlyResourceEffect>();
    // What the effect has before any flight. The later counts are taken from here.
    const size_t drawn = effect->Root()->ChildCount();
    int arrived = 0;
    auto fly = [&](EnumWorldResourceType type) {
        const Vector3 from = mBoard->Position();
        // A path of three points with a small bend. The callback counts the arrivals, so a flight
        // that is broken off can be told from one that ends.
        effect->PlayFlyEffect(type, {from, from + Vector3{1, 1, 0}, from + Vector3{2, 0, 0}}, 1.2, [&] { ++arrived; });
    };
    fly(EnumWorldResourceType::Wood);
    fly(EnumWorldResourceType::Silver);
    effect->PlayOutputNumberUp(mBoard->Position(), 120, 30);
    // Three calls have added two children, and only one arrival is counted below.
    EXPECT_EQ(effect->Root()->ChildCount(), drawn + 2);
    Run(0.6);
    Picture("fly");
    // 1.5 seconds have passed in all and nothing has arrived, although the flight was given 1.2.
    // The arrival comes before 1.65.
    Run(0.9);
    EXPECT_EQ(arrived, 0);
    Run(0.15);
    EXPECT_EQ(arrived, 1);
    fly(EnumWorldResourceType::Food);
    // A hidden flight still arrives and calls back, but it adds no second sound to the list.
    effect->HideFlights();
    Run(2);
    EXPECT_EQ(arrived, 2);
    EXPECT_EQ(heard, std::vector<std::string>{"paint_deposit"}) << "unseen, unheard";
    fly(EnumWorldResourceType::Gold);
    // Stopping is stronger than hiding: the children are removed, and the callback isn't called,
    // so the count stays at 2.
    effect->StopFlyEffect();
    Run(2);
    EXPECT_EQ(effect->Root()->ChildCount(), drawn);
    EXPECT_EQ(arrived, 2);

    Ref<FlyCBuildView> gain = Add<FlyCBuildView>();
    gain->ShowPower(1500);
    // The gain is written without separators, unlike the gold above.
    EXPECT_EQ(TextAt(gain->Root(), "Power/PowerValue"), "+1500");
    EXPECT_TRUE(IsShown(gain, "Trail"));
    EXPECT_FALSE(IsShown(gain, "Exp"));
}

TEST_F(CellsTest, LightsAreDrawn) {
    // The column has to go before the grid comes, so that two layouts don't place the same
    // children.
    Destroy(mBoard->Get<VerticalLayout>().Raw());
    Ptr<GridLayout> grid = mBoard->Add<GridLayout>();
    grid->CellSize = {140, 90};
    grid->Spacing = {50, 60};
    grid->Padding = {40, 40, 40, 40};
    // Takes its types as template arguments only. There is no argument to deduce them from, hence
    // the call through operator() below. The fold runs the inner lambda once for each type, from
    // left to right.
    auto add = [&]<class... T>() {
        (([&] {
             // Each light gets a coloured place of its own, so that it can be seen against
             // something and counted separately.
             Ref<Node> place = Node::CreateRect("place", mBoard);
             place->Add<Image>()->SetColor({0.2f, 0.35f, 0.5f, 1});
             UIItem::Create<T>(place)->ResetTransform();
         }()),
         ...);
    };
    add.
    operator()<BusyIndicatorGreenCircle, BusyIndicatorYellowCircle, btn_effects, Effect_BtnGlossyLight,
               E_AirplaneUpgradeStarCell_dianliang, E_HudBuildingBubble_guangquan, E_NewYearStickerRecipeCell_guangxiao,
               E_UI_jituanjun, E_UI_shangchenganniu, E_zhandoulitisheng_fly, FlyIcon>();
    Run(0.35);
    Picture("lights");
    // The place was made empty, so its one child is the effect.
    for (const Ref<Node>& place : mBoard->Children()) EXPECT_EQ(place->ChildCount(), 1u);
}

struct Heads : Counted, IPlayerHeadBiz {
    // Answers nothing by itself: it notes who was asked for and keeps the callback, so the test
    // chooses when the picture arrives. Disposing of the result counts as the end of the request.
    Disposable AsynLoadHead(const PlayerHeadContext& context, const Callback<Ptr<Sprite>>& arrived) override {
        asked.push_back(context.Uid);
        call = arrived;
        return Disposable([this] { ++ended; });
    }
    std::vector<std::string> asked;
    Callback<Ptr<Sprite>> call;
    int ended = 0;
};

TEST_F(CellsTest, ThePlayerIsInTheTopBar) {
    Ref<Heads> heads = Make<Heads>();
    // Registered before the node is made, so that its requests for pictures come here.
    ControlBizRegister::RegisterBiz(Ref<IPlayerHeadBiz>(heads));
    Ref<KelSystemManager> systems = Make<KelSystemManager>(std::vector<SystemRegistration>());
    Ref<PlayerSystem> system = Make<PlayerSystem>(*systems);
    CurrentPlayerModel* player = &system->PlayerInfo;
    player->Uid = "100001";
    player->Level.SetValue(7);
    // The full amount for the bar: a stamina of 30 out of 100 is the 0.3 expected below.
    system->DataConfig.MonsterCount = 100;
    system->WorldInfoDataProvider.WorldInfo.Stamina.SetValue(60);
    Ref<UserNodeItem> node = Add<UserNodeItem>();
    node->SetupContent(*system);
    node->SetRedPoint(true);
    Frames(3);
    Picture("player");
    EXPECT_TRUE(heads->asked.empty()) << "the common picture is here";
    // The node has its content already; these changes must reach it without another SetupContent.
    player->Level.SetValue(8);
    system->WorldInfoDataProvider.WorldInfo.Stamina.SetValue(30);
    EXPECT_EQ(TextAt(node->Root(), "Head/CCNode/m_level"), "8");
    EXPECT_EQ(node->Root()->Find("Head/m_stamineBar")->Get<Slider>()->Value(), 0.3);

    // The first version starts a request. The second ends that one and starts its own, so one has
    // ended and one is still open.
    for (int32_t version : {3, 4}) player->PicVer.SetValue(version);
    EXPECT_EQ(heads->ended, 1) << "one picture at a time";
    Ref<Sprite> picture = Sprite::Create(Texture::Create(8, 8));
    heads->call(picture);
    EXPECT_TRUE(node->Root()->Find("Head/m_pic")->Get<Image>()->ShownSprite() == picture);
    // Lets go of the callback and of what it may hold.
    heads->call = nullptr;
}

// ---- rows of events and upgrades ----

ItemPresenterInfoList Rewards(size_t count) {
    ItemPresenterInfoList rewards;
    for (size_t i = 0; i < count; ++i) {
        Ref<ItemPresenterInfo> reward = rewards.emplace_back(Make<ItemPresenterInfo>());
        reward->Id = 1;
        reward->SetIcon("ui_wood");
        reward->Count.SetValue(500);
        // The colours count from 1, so the rewards can be told apart: the one at index 2 has
        // colour 3.
        reward->mColor = static_cast<int32_t>(i) + 1;
    }
    return rewards;
}

TEST_F(CellsTest, ARankShowsItsHolderAndRewards) {
    std::vector<Ref<ActivityRankRewardItemCommon>> rows;
    // A rank, the number of its rewards, and the cards expected for them. Four rewards give two
    // cards, since the third place goes to the button. The first entry names the tuple, which
    // gives the others their type.
    for (auto [rank, rewards, cards] : {std::tuple{1, 3, 3u}, {2, 4, 2u}, {4, 0, 0u}, {0, 1, 1u}, {-3, 1, 1u}}) {
        Ref<ActivityRankRewardItemCommon> row = rows.emplace_back(Add<ActivityRankRewardItemCommon>());
        row->SetRank(rank);
        row->SetBgImage(rank == 2);
        row->SetName(rank == 4 ? "" : "Commander Ada", "1,250,000");
        row->SetNoPlayerText("Nobody yet");
        // Done twice, because the second call must replace the cards of the first and not add to
        // them.
        for (int again = 0; again < 2; ++again) row->SetRewards(Rewards(rewards));
        EXPECT_EQ(row->ItemsOf(row->Root()->Find("HorizontalLayoutGroup")).size(), cards) << rank;
        EXPECT_EQ(IsShown(row, "HorizontalLayoutGroup/MoreRewardButton"), rewards == 4) << rank;
        EXPECT_EQ(IsShown(row, "Rank1Image"), rank == 1);
    }
    Frames(3);
    Picture("ranks");
    EXPECT_EQ(TextAt(rows[3]->Root(), "RankImage/RankText"), "-");
    // Only 0 is written as a dash; another number outside the medals is shown as it is.
    EXPECT_EQ(TextAt(rows[4]->Root(), "RankImage/RankText"), "-3");
    // The row with four rewards is the one whose button is visible.
    Tap(rows[1]->Root()->Find("HorizontalLayoutGroup/MoreRewardButton"));
    EXPECT_EQ(TopAlertBody()->Name(), "ActivityCommonRewardView");
}

// A need whose answers are plain fields, so a test can change one and see what the row makes of
// it. led must point to a counter before the button's callback is used.
struct Need : IUpgradeConditionItemAdapter {
    std::string icon = "ui_iron", name = "Iron";
    bool isMet = false, lights = false, hasItem = true;
    int* led = nullptr;
    ReactiveProperty<bool> dirty;
    // Returned by value, and yet a later SetValue on the field reaches the row, so the copies
    // share their state.
    ReactiveProperty<bool> GetDirtyFlag() override { return dirty; }
    std::string GetIcon() override { return icon; }
    // The third of three rewards, or null for a need without an item.
    Ref<ItemPresenterInfo> GetItemPresenter() override { return hasItem ? Rewards(3)[2] : nullptr; }
    std::string GetNameLabelText() override { return name; }
    bool GetNameLabelVisible() override { return true; }
    std::string GetNumValueLabelText() override { return "1.2K/5K"; }
    bool GetNumValueLabelVisible() override { return true; }
    std::string GetNumValueLabel2Text() override { return ""; }
    bool GetNumValueLabel2Visible() override { return false; }
    EnumTextStyleColorOverride GetNameLabelColor() override {
        return isMet ? EnumTextStyleColorOverride::None : EnumTextStyleColorOverride::Warning;
    }
    bool GetYesSpriteVisible() override { return isMet; }
    bool GetNoSpriteVisible() override { return !isMet; }
    bool GetOperationVisible() override { return !isMet; }
    std::string GetOperationText() override { return "Get more"; }
    Callback<> GetOperationCallback() override {
        return [led = led] { ++*led; };
    }
    ButtonStyleEnum GetButtonStyle() override { return ButtonStyleEnum::LargeButtonNormalGreen; }
    bool ShowBtnGuide() override { return lights; }
};

TEST_F(CellsTest, AnUpgradeSaysWhatItNeeds) {
    int led = 0;
    Ref<Need> iron = Make<Need>(), item = Make<Need>(), met = Make<Need>();
    iron->led = item->led = met->led = &led;
    // Without the name of an icon the row shows the item instead. The other two needs have an item
    // as well, but their icon goes first.
    item->icon.clear();
    item->lights = met->isMet = true;
    std::vector<Ref<CommonUpgradeCellItem>> rows;
    for (const Ref<Need>& need : {iron, item, met}) {
        rows.push_back(Add<CommonUpgradeCellItem>());
        // The index chooses the background: 0 takes the first style and 1 the second.
        rows.back()->SetAdapter(need, static_cast<int>(rows.size()) - 1);
    }
    Run(0.7);
    Picture("needs");
    EXPECT_TRUE(IsShown(rows[0], "mBgStyle0") && IsShown(rows[1], "mBgStyle1"));
    // The condition is met, so there is nothing left to do and no button for it.
    EXPECT_FALSE(IsShown(rows[2], "rightNodes/btnHolder"));
    Tap(rows[0]->Root()->Find("rightNodes/btnHolder/m_btn"));
    EXPECT_EQ(led, 1);
    iron->name = "Steel";
    iron->isMet = true;
    // The new name and state are only fields until now; the flag's change makes the row read them
    // again.
    iron->dirty.SetValue(true);
    EXPECT_EQ(TextAt(rows[0]->Root(), "Widget/m_nameLabel"), "Steel");
    EXPECT_TRUE(IsShown(rows[0], "rightNodes/m_yesSprite")) << "he has got it meanwhile";
    rows[0]->SetAdapter(met, 0);
    iron->name = "Iron";
    iron->dirty.SetValue(false);
    EXPECT_EQ(TextAt(rows[0]->Root(), "Widget/m_nameLabel"), "Iron") << "of the second adapter";
    // The row goes from a need with an item to one with an icon, so the item's card has to be
    // removed.
    rows[1]->SetAdapter(iron, 1);
    EXPECT_EQ(rows[1]->ItemsOf(rows[1]->Root()->Find("m_picNode")).size(), 0u) << "the item went with its row";
    // Now there is neither an icon nor an item, and the picture is switched off instead of keeping
    // the last one.
    item->hasItem = false;
    rows[1]->SetAdapter(item, 1);
    EXPECT_FALSE(rows[1]->Root()->Find("m_picNode")->Get<Image>()->IsEnabled()) << "so does the picture";
}

TEST_F(CellsTest, SmallCellsAreDrawn) {
    Ref<CommonSubTitle> heading = Add<CommonSubTitle>();
    heading->SetSubTitle("Battle rules");
    int asked = 0;
    // Setting a function shows the tip's button, and null at the end of the test hides it again.
    heading->SetTipBtnClickFunc([&] { ++asked; });
    Add<NormalProgressBar_Yellow>()->SetProgressBarInfo(0.4f, "40/100");
    Ref<ImageTabGroupCell> tab = Add<ImageTabGroupCell>();
    tab->Binding({"tab_on", "tab_off", "ui_iron", "ui_stone"}, 0);
    int selected = 0;
    // The handler itself makes the tab look selected; after that the cell shows the third name of
    // its binding as its icon.
    tab->OnSelect = [&] {
        ++selected;
        tab->PresentAsSelected();
    };
    Add<RedPointDigital>()->mTxtDigitalStyledText->SetText("3");
    Add<PlayerHead>();
    Add<NoticeInvite>()->mBtnTxtStyledText->SetText("Invite");
    Frames(3);
    Tap(heading->Root()->Find("mBtnTip"));
    Tap(tab->Root()->Find("bgImage"));
    EXPECT_EQ(asked + selected, 2);
    EXPECT_EQ(tab->Root()->Find("iconImage")->Get<Image>()->GetSprite()->Name(), "ui_iron");
    Picture("smallcells");
    heading->SetTipBtnClickFunc(nullptr);
    EXPECT_FALSE(IsShown(heading, "mBtnTip"));
}

// ---- troops ----

TEST_F(CellsTest, TroopsAreDescribed) {
    // Two records of the same arm. The second refers to the first by Extend_Id and leaves out its
    // other values, so the panel must cope with fields that aren't there.
    UseTables({{"ArmsConfig",
                R"([{"Id": 107001, "Name": "arms_name_107001", "Level": 4, "Arm": 1, "Speed": 45, "Power": 2.5,
                      "Damage": "101;120|102;0|103", "Counter": "101|102"},
                     {"Id": 110001, "Arm": 1, "Extend_Id": 107001}])"}});
    Ref<ArmyModel> soldiers = Make<ArmyModel>(ArmsConfig::GetDataById(107001));
    soldiers->Upkeep = 0.25f;
    soldiers->Free.SetValue(1234);
    // The number shown is the sum of those who are free and those on the march: 1234 + 5 is 1,239.
    soldiers->March = 5;
    Ref<SoldierInfoNode> panel = Add<SoldierInfoNode>();
    panel->RefreshModel(soldiers);
    Frames(3);
    Picture("soldiers");
    Ptr<Node> root = panel->Root();
    auto stars = [&](const char* path) {
        std::string shown;
        // Takes the last letter of each star's sprite, so a whole row of stars can be compared as
        // one short string.
        for (const Ref<Node>& star : root->FindAll(path)) shown += star->Get<Image>()->GetSprite()->Name().back();
        return shown;
    };
    EXPECT_EQ(TextAt(root, "Type/Node/CCStackPanel/m_numValueTxt"), "1,239");
    // A dash stands where the record gives no value.
    EXPECT_EQ(TextAt(root, "mNodeDetail/mNodeWeight/Node/m_weightNode/m_weihtValue"), "-");
    EXPECT_EQ(stars("mNodeDetail/m_typeNode/mStackPanelDefStar/typeStars"), "112ggg");
    EXPECT_EQ(stars("mNodeDetail/m_speedNode/mStackPanelSpdStar/speedStars"), "1ggggg") << "nobody to compare with";
    // The panel follows the model: with nobody free, the 5 on the march remain.
    soldiers->Free.SetValue(0);
    EXPECT_EQ(TextAt(root, "Type/Node/CCStackPanel/m_numValueTxt"), "5");

    // The first tap folds the details away and the second brings them back, which the checks after
    // it need.
    Tap(root->Find("Type/mNodeArmyType"));
    EXPECT_FALSE(IsShown(panel, "mNodeDetail"));
    Tap(root->Find("Type/mNodeArmyType"));
    // Made without a record, which is set afterwards. The panel then leaves out the type and the
    // class, but still shows the power.
    Ref<ArmyModel> trap = Make<ArmyModel>();
    trap->ArmsConfig = soldiers->ArmsConfig;
    panel->RefreshSoldierInfoView(trap);
    EXPECT_FALSE(IsShown(panel, "Type"));
    EXPECT_FALSE(IsShown(panel, "mNodeDetail/m_typeNode"));
    EXPECT_TRUE(IsShown(panel, "mNodeDetail/m_kelNode/Node/m_powerValue"));
    EXPECT_FALSE(IsShown(panel, "mNodeDetail/m_kelNode/Node/m_kelValue"));

    // This record has the same Arm as the first and names it in Extend_Id.
    panel->RefreshModel(Make<ArmyModel>(ArmsConfig::GetDataById(110001)));
    EXPECT_EQ(TextAt(root, "mNodeDetail/m_kelNode/Node/m_kelValue"), "Vehicles") << "drilled troops keep their class";
}

}  // namespace
