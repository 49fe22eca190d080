#include "app/audio/UIPlayAudio.h"
#include "city/resources/ResourceSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "ui/bars/UIActionBar.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/FlyEffects.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/cells/ResourceBar.h"
#include "ui/cells/SlideBars.h"
#include "ui/core/GalleryTest.h"

namespace {

class CellsTest : public GalleryTest {
protected:
    void SetUp() override {
        GalleryTest::SetUp();
        board = Node::CreateRect("board", Agent::windows(), {600, 1000});
        board->Add<Image>()->SetColor({0.106f, 0.149f, 0.22f, 1});
        Ptr<VerticalLayout> column = board->Add<VerticalLayout>();
        column->Spacing = 8;
        column->ControlsWidth = column->ControlsHeight = column->ExpandsHeight = false;
        column->ChildAnchor = TextAnchor::UpperCenter;
    }
    template <class T>
    Ref<T> Add() {
        return UIItem::Create<T>(board);
    }
    static std::string TextAt(Ptr<Node> root, const char* path) { return root->Find(path)->Get<Text>()->GetText(); }
    static bool IsShown(Ptr<UIItem> item, const char* path) { return item->Root()->Find(path)->IsActiveInTree(); }
    Ptr<Node> board;
};

// ---- slide bars ----

template <class Bar>
struct Heard {
    explicit Heard(const Ref<Bar>& bar) : bar(bar), field(bar->Root()->template GetBelow<InputField>()) {
        bar->SetValueChangeListener([this](int32_t value) { values.push_back(value); });
    }
    std::vector<int32_t> Take() { return std::exchange(values, {}); }
    void Type(const std::string& text) {
        field->SetText(text);
        field->onEndEdit.Invoke(text);
    }
    void Press(const char* button) { bar->Root()->Find(button)->template Get<Button>()->OnPointerClick(nullptr); }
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
    heard.Type("1,234,5678");  // a digit more, behind what stood there
    EXPECT_EQ(heard.Take(), Values{12'345'678});
    heard.Press("Bar/Button_R");
    heard.Press("Bar/Button_L");
    heard.Press("Bar/Button_L");
    EXPECT_EQ(heard.Take(), (Values{12'345'679, 12'345'678, 12'345'677}));
    heard.Type("");
    EXPECT_EQ(bar->Text(), "12,345,677");
    heard.Type("9999999999999");
    EXPECT_EQ(heard.Take(), Values{1'000'000'007});
    heard.Press("Bar/Button_R");
    bar->SetValue(1'000'000'007);
    EXPECT_EQ(heard.Take(), Values{}) << "nothing changed";

    bar->SetSliderRange(0, 3);
    heard.Drag(0.5);
    EXPECT_EQ(heard.Take(), Values{2}) << "halves go to the even number";
    heard.Type("2");
    heard.Drag(0.84);
    EXPECT_EQ(heard.Take(), (Values{2, 3})) << "a typed value that moves nothing leaves the next drag alone";

    bar->SetSliderRange(5, 5);
    bar->SetValue(5);
    heard.Take();
    heard.Press("Bar/Button_L");
    heard.Type("7");
    EXPECT_EQ(heard.Take(), Values{});
    EXPECT_EQ(bar->Text(), "5");
}

TEST_F(CellsTest, ASlideBarOfARowStepsDownFromTheHighest) {
    Ref<TableViewSlideBarWithButton> bar = Add<TableViewSlideBarWithButton>();
    Heard heard(bar);
    bar->SetSliderRange(0, 10);
    bar->SetStep(3);
    for (int i = 0; i < 5; ++i) heard.Press("Bar/Button_R");
    EXPECT_EQ(heard.Take(), (Values{1, 4, 7, 10}));
    heard.Type("5");
    EXPECT_EQ(bar->Value(), 4);
    heard.Type("11");
    EXPECT_EQ(heard.Take(), (Values{4, 10}));
    bar->SetSliderRange(0, 2'000'000'000);
    bar->SetStep(1);
    bar->SetStep(0);
    bar->SetValue(7);
    EXPECT_EQ(heard.Take(), Values{7});
    bar->SetSliderRange(4, 4);
    heard.Take();
    heard.Press("Bar/Button_L");
    EXPECT_EQ(heard.Take(), Values{});
    bar->SetSliderRange(0, 10);
    bar->SetInteractable(true);
    heard.Press("Bar/Button_R");
    EXPECT_EQ(heard.Take(), Values{5});
}

// ---- detail rows ----

struct Plain : InfoDetailsInfo {
    std::string GetDetailsStr() const override { return "Troop capacity"; }
};
struct OneValue : Plain, IDetailsIcon, IDetailsOneValue, IDetailsDefaultTextureBG {
    std::string value = "1,250";
    std::string GetIconStr() const override { return "icon_gold"; }
    std::string GetValueStr() const override { return value; }
};
struct TwoValues : Plain, IDetailsActionIcon, IDetailsTwoValue, IDetailsAppendSprType, IDetailsGrayValue {
    std::string before = "100", after = "120";
    int* pressed = nullptr;
    bool gray = false;
    std::string GetIconStr() const override { return "ui_gold"; }
    Callback<> GetIconAction() const override {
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
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override {
        Ref<InfoDetailsStarItem> star = AddSubitemToNode<InfoDetailsStarItem>(parent);
        star->SetData("3", false);
        Ref<InfoDetailsBtnItem> help = AddSubitemToNode<InfoDetailsBtnItem>(parent);
        help->SetData(ButtonStyleEnum::IconButtonSquareSmallHelp, InfoDetailsBtnItem::EnumType::en50X50, nullptr);
        return {star, help};
    }
    Ref<UIItem> GetCustomCell(Ptr<Node> parent) override {
        if (!isTitle) return nullptr;
        return AddSubitemToNode<InfoDetailsSprItem>(parent);
    }
};

TEST_F(CellsTest, ADetailRowShowsWhatItsDataCanTell) {
    Ref<InfoDetailCell> cell = Add<InfoDetailCell>();
    cell->Binding(Make<Plain>(), 1);
    EXPECT_EQ(TextAt(cell->Root(), "NodeInfo/NodeDesc/LblDesc"), "Troop capacity");
    for (const char* part : {"NodeInfo/SprInfoNode", "NodeSubject/NodeOneValue", "NodeSubject/NodeTwoValue",
                             "NodeSubject/NodeAppend", "NodeCustom"})
        EXPECT_FALSE(IsShown(cell, part)) << part;
    EXPECT_FALSE(cell->Root()->Get<Image>()->IsEnabled());

    Ref<OneValue> one = Make<OneValue>();
    Ref<InfoDetailCell> second = Add<InfoDetailCell>();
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
    office->Binding(two, 3);
    EXPECT_TRUE(IsShown(office, "NodeCustom/infodetailsspritem"));
    EXPECT_FALSE(IsShown(office, "NodeInfo"));
    office->isTitle = false;
    two->after.clear();
    office->Binding(two, 3);
    EXPECT_FALSE(office->Root()->Find("NodeCustom/infodetailsspritem"));
    EXPECT_TRUE(IsShown(office, "NodeSubject/NodeTwoValue/LblValue1"));
    EXPECT_FALSE(IsShown(office, "NodeSubject/NodeTwoValue/SprArrow"));

    third->Binding(one, 2);
    Tap(third->Root()->Find("NodeInfo/SprInfoNode/SprInfoIcon"));
    EXPECT_EQ(pressed, 1) << "the next row doesn't answer for the last one";
    EXPECT_THROW(InfoDetailsBtnItem::GetSize(InfoDetailsBtnItem::EnumType(3)), std::out_of_range);
}

// ---- the player's stock ----

struct StockView : UIActionBarBaseView {
    StockView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
    void OnCreateProvider() override {
        UIActionBarBaseView::OnCreateProvider();
        ActionProvider->SetType(EProviderType::MATERIAL_BACK, *this);
        ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::SHOP);
    }
};

TEST_F(CellsTest, TheTopBarHasTheStock) {
    Manager().CreateActionBarView<StockView>();
    Run(0.4);
    Picture("stock_bar");
    EXPECT_TRUE(Agent::windows()->FindDeep("gameui_resbaritem") && Agent::windows()->FindDeep("goldnewnode"));
}

TEST_F(CellsTest, TheStockIsShownAsItChanges) {
    ResourceInfoModel stock;
    stock.GetResPropertyByType(EnumWorldResourceType::Wood).SetValue(999);
    stock.GetResPropertyByType(EnumWorldResourceType::Iron).SetValue(1'550);
    Ref<GameUI_ResBarItem> bar = Add<GameUI_ResBarItem>();
    Ref<GoldNewNode> gold = Add<GoldNewNode>();
    bar->ShowStock(stock);
    gold->ShowStock(stock);
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_woodBarNode/m_wood"), "999");
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_ironBarNode/m_iron"), "1.5K");
    EXPECT_EQ(TextAt(gold->Root(), "GoldText"), "0");
    stock.GetResPropertyByType(EnumWorldResourceType::Food).SetValue(123'456'789);
    stock.GetResPropertyByType(EnumWorldResourceType::Gold).SetValue(1'234'567);
    EXPECT_EQ(TextAt(bar->Root(), "NodeList/m_foodBarNode/m_food"), "123.4M");
    EXPECT_EQ(TextAt(gold->Root(), "GoldText"), "1,234,567");
    Run(0.4);
    Picture("stock");
}

TEST_F(CellsTest, ResourcesFlyToTheirPlace) {
    std::vector<std::string> heard;
    UIPlayAudio::sDoPlayAudio() = [&](const std::string& sound) {
        heard.push_back(sound);
        return 0;
    };
    Ref<FlyResourceEffect> effect = Add<FlyResourceEffect>();
    const size_t drawn = effect->Root()->ChildCount();
    int arrived = 0;
    auto fly = [&](EnumWorldResourceType type) {
        const Vector3 from = board->Position();
        effect->PlayFlyEffect(type, {from, from + Vector3{1, 1, 0}, from + Vector3{2, 0, 0}}, 1.2, [&] { ++arrived; });
    };
    fly(EnumWorldResourceType::Wood);
    fly(EnumWorldResourceType::Silver);
    effect->PlayOutputNumberUp(board->Position(), 120, 30);
    EXPECT_EQ(effect->Root()->ChildCount(), drawn + 2);
    Run(0.6);
    Picture("fly");
    Run(0.9);
    EXPECT_EQ(arrived, 0);
    Run(0.15);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(heard, std::vector<std::string>{"paint_deposit"});
    fly(EnumWorldResourceType::Gold);
    effect->StopFlyEffect();
    Run(2);
    EXPECT_EQ(effect->Root()->ChildCount(), drawn);
    EXPECT_EQ(arrived, 1);

    Ref<FlyCBuildView> gain = Add<FlyCBuildView>();
    gain->ShowPower(1500);
    EXPECT_EQ(TextAt(gain->Root(), "Power/PowerValue"), "+1500");
    EXPECT_TRUE(IsShown(gain, "Trail"));
    EXPECT_FALSE(IsShown(gain, "Exp"));
}

TEST_F(CellsTest, LightsAreDrawn) {
    Destroy(board->Get<VerticalLayout>().Raw());
    Ptr<GridLayout> grid = board->Add<GridLayout>();
    grid->CellSize = {140, 90};
    grid->Spacing = {50, 60};
    grid->Padding = {40, 40, 40, 40};
    auto add = [&]<class... T>() {
        (([&] {
             Ref<Node> place = Node::CreateRect("place", board);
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
    for (const Ref<Node>& place : board->Children()) EXPECT_EQ(place->ChildCount(), 1u);
}

}  // namespace
