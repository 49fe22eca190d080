/*
 * Fills the developer windows with sample content. A window binds its nodes in OnBind and sets
 * them up in OnInitializeComponent, while the two style components build their samples in OnStart.
 * In the list window, rows and adapters share the models: a tap flips a flag in the model, from
 * which both the row's panel and its height in the vertical table are worked out.
 */
#include "ui/examples/ExampleViews.h"

#include "city/items/ItemModel.h"
#include "config/combat/HeroTables.h"
#include "config/types/ItemIds.h"
#include "engine/core/Log.h"
#include "engine/ui/controls/Selectable.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "ui/cells/SlideBars.h"
#include "ui/controls/ControlItems.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/items/ItemPresenter.h"
#include "ui/lists/Rows.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledButton.h"
#include "ui/style/StyledText.h"

// ---- styles ----

void ButtonStylesExample::OnStart() {
    if (!container) return;
    for (ButtonStyleEnum style : EnumValues<ButtonStyleEnum>()) {
        // The container holds the outer node and the button sits inside it, so the native size set
        // below changes the inner node only.
        Ref<Node> place = Node::CreateRect("", container), button = Node::CreateRect(EnumText(style), place);
        button->Add<StyledButton>()->SetStyle(style);
        // Comes after the style, so that the size is that of the styled image. A button without an
        // Image keeps the size it has.
        if (Ptr<Image> look = button->Get<Image>(); look != nullptr) look->SetNativeSize();
    }
}

void TextStylesExample::OnStart() {
    if (!container) return;
    for (TextStyleEnum style : EnumValues<TextStyleEnum>()) {
        Ref<StyledText> label = Node::CreateRect(EnumText(style), container)->Add<StyledText>();
        label->SetText(EnumText(style));
        label->SetStyle(style);
        // Must come last, as the preferred size depends on both the text and the style.
        label->SetPreferredSize();
    }
}

void RichTextExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("Sample", mSample);
}

void RichTextExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    // One line with a colour, an inline picture and a link, so each kind of tag can be seen next
    // to plain text.
    mSample->SetText(
        "Lord [color=ffcf6b]Harald[/color] found [image=icon_gold w=28 h=28][/image] near the [link]old mill[/link].");
}

// ---- controls ----

void ControlExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("Content/xxxButton", mButtons[0]);
    node("Content/xxxButton2", mButtons[1]);
    node("Content/xxxButton3", mButtons[2]);
    node("Content/xxxButton4", mButtons[3]);
}

void ControlExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    for (const Ref<IconNumberButton>& button : mButtons) {
        button->SetSpriteName("icon_gold");
        button->SetNumberText("1,250");
    }
    // The loop has already set the first icon and number on all four. The cast adds the second
    // pair only if the last button is of the class that has one.
    if (Ptr<TwoIconNumberButton> two = Cast<TwoIconNumberButton>(mButtons[3]); two != nullptr) {
        two->SetSpriteName2("btn_effect");
        two->SetNumberText2("80");
    }
}

void CustomControlExample::OnBind(Binder& node) {
    node("Slider", mSlider);
    node("StyledButtonL", &CustomControlExample::OnLess);
    node("StyledButtonR", &CustomControlExample::OnMore);
}

void CustomControlExample::OnInitializeComponent() {
    mSlider->SetRange(0, 100);
    // Whole values fit the buttons, which move the slider by 1.
    mSlider->SetWhole(true);
}

// Doesn't limit the sum itself: at 100, a press on the right button asks the slider for 101.
void CustomControlExample::Step(float by) { mSlider->SetValue(mSlider->Value() + by); }

void CustomControlExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("CustomControlHolder", mSliderHolder);
    node("DorpdownBoxHolder", mDropdownHolder);
}

void CustomControlExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    mSlideBar = AddSubitemToNode<SlideBarWithButton>(mSliderHolder);
    mSlideBar->SetSliderRange(0, 10);
    mDropdown = AddSubitemToNode<DropdownBox>(mDropdownHolder);
    // Set before the options are filled and picked, so the listener is in place for the selection
    // made below.
    mDropdown->SetValueChangedListener([](int32_t index) { Log::Info("{0}", index); });
    mDropdown->InitOptions({"OPTION 1", "Test 1", "TAAA 2"});
    mDropdown->SetOption(1, "TEST 2");
    mDropdown->AddOption("ADD OPTION.");
    // The order of these calls matters. Counted from 0, the list starts with indexes 0 to 2,
    // SetOption renames the middle one, and AddOption puts a fourth at index 3, which can only
    // then be selected.
    mDropdown->SelectOption(3);
}

// ---- lists ----

void ExampleUIItem::OnBind(Binder& node) {
    node("btn_bg", &ExampleUIItem::OnClick);
    node("txt_title", mTitle);
    node("dropdown", mDropdown);
    node("dropdown/txt_dropdown", mDescription);
}

// Keeps the model itself, as OnClick writes to it. The panel is set at each binding, so a row view
// given other data shows that data's fold state and not the one it had before.
void ExampleUIItem::Binding(const Ref<Model_ExampleUIItem>& data, int) {
    mModel = data;
    mTitle->SetText(data->Title);
    mDescription->SetText(data->Description);
    ShowDropdownPanel();
}

void ExampleUIItem::OnClick() {
    // Flipped before OnSelect, so that whatever the selection sets off, such as PresentAsSelected
    // or a new measure of the row, already reads the new state.
    mModel->IsDropdown = !mModel->IsDropdown;
    OnSelect();
}

// With no model bound yet the panel stays hidden.
void ExampleUIItem::ShowDropdownPanel() { mDropdown->SetActive(mModel && mModel->IsDropdown); }

namespace {

using ExampleAdapter = TableViewAdapter<TableViewExamplePreview, Ref<Model_ExampleUIItem>, ExampleUIItem>;

// Rows that are folded out are higher.
class CustomTableViewAdapter
    : public SingleSelectableTableViewAdapte<TableViewExamplePreview, Ref<Model_ExampleUIItem>, ExampleUIItem> {
public:
    using SingleSelectableTableViewAdapte::SingleSelectableTableViewAdapte;
    void OnMade() override {
        SingleSelectableTableViewAdapte::OnMade();
        UseDynamicSize = true;
        CanCancelSelect = true;  // a second press folds the row up
    }
    // Asks the data and not a row view, so it also works for rows that have no view at the moment.
    // A row of height 100 counts as 130 when folded out.
    Vector2 GetViewSizeForIndex(int index) override {
        constexpr float unfolded = 30;
        return SingleSelectableTableViewAdapte::GetViewSizeForIndex(index) +
               Vector2(0, GetDataByIndex(index)->IsDropdown ? unfolded : 0);
    }
};

// More rows than fit on a screen, so that the tables have to scroll: ITEM_0 to ITEM_86.
std::vector<Ref<Model_ExampleUIItem>> FakeDatas() {
    std::vector<Ref<Model_ExampleUIItem>> rows;
    for (int i = 0; i < 87; ++i) {
        rows.push_back(Make<Model_ExampleUIItem>());
        rows.back()->Title = "ITEM_" + std::to_string(i);
        rows.back()->Description = "description " + std::to_string(i);
    }
    return rows;
}

}  // namespace

void TableViewExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("VerticalTableView", mVertical);
    node("HorizontalTableView", mHorizontal);
}

void TableViewExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    // Both tables get the same models, so a flag flipped in one holds for the other when it next
    // binds that row. Only the vertical adapter makes room for the open panel.
    const std::vector<Ref<Model_ExampleUIItem>> rows = FakeDatas();
    mHorizontal->SetAdapter(Make<ExampleAdapter>(this, rows));
    mVertical->SetAdapter(Make<CustomTableViewAdapter>(this, rows));
}

void ItemPrensenterTestView::OnInitializeComponent() {
    // One list mixes all three kinds of card: two relocators, then the attack materials, then a
    // card for each hero in the config.
    ItemPresenterInfoList cards{Make<ItemInfo>(ItemIds::RandomRelocator, 1),
                                Make<ItemInfo>(ItemIds::AdvancedRelocator, 1)};
    for (const HeroMaterialConfig::Material& material : HeroMaterialConfig::All())
        if (material.Type == HeroMaterialConfig::EnumMaterialType::Type_Attack)
            cards.push_back(Make<HeroMaterialCardInfo>(material.Key));
    for (const HeroConfigLine& hero : HeroConfig::DataList())
        cards.push_back(Make<HeroCardInfo>(hero.Id, EnumHeroDataSource::Others));
    ShowRows<ItemPresenter>(mCards, cards);
}
