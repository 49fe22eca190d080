#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "ui/cells/InfoDetailCell.h"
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

}  // namespace
