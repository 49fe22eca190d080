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
        Ref<Node> place = Node::CreateRect("", container), button = Node::CreateRect(EnumText(style), place);
        button->Add<StyledButton>()->SetStyle(style);
        if (Ptr<Image> look = button->Get<Image>(); look != nullptr) look->SetNativeSize();
    }
}

void TextStylesExample::OnStart() {
    if (!container) return;
    for (TextStyleEnum style : EnumValues<TextStyleEnum>()) {
        Ref<StyledText> label = Node::CreateRect(EnumText(style), container)->Add<StyledText>();
        label->SetText(EnumText(style));
        label->SetStyle(style);
        label->SetPreferredSize();
    }
}

void RichTextExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("Sample", sample);
}

void RichTextExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    sample->SetText(
        "Lord [color=ffcf6b]Harald[/color] found [image=icon_gold w=28 h=28][/image] near the [link]old mill[/link].");
}

// ---- controls ----

void ControlExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("Content/xxxButton", buttons[0]);
    node("Content/xxxButton2", buttons[1]);
    node("Content/xxxButton3", buttons[2]);
    node("Content/xxxButton4", buttons[3]);
}

void ControlExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    for (const Ref<IconNumberButton>& button : buttons) {
        button->SetSpriteName("icon_gold");
        button->SetNumberText("1,250");
    }
    if (Ptr<TwoIconNumberButton> two = Cast<TwoIconNumberButton>(buttons[3]); two != nullptr) {
        two->SetSpriteName2("btn_effect");
        two->SetNumberText2("80");
    }
}

void CustomControlExample::OnBind(Binder& node) {
    node("Slider", slider);
    node("StyledButtonL", &CustomControlExample::OnLess);
    node("StyledButtonR", &CustomControlExample::OnMore);
}

void CustomControlExample::OnInitializeComponent() {
    slider->SetRange(0, 100);
    slider->SetWhole(true);
}

void CustomControlExample::Step(float by) { slider->SetValue(slider->Value() + by); }

void CustomControlExamplePreview::OnBind(Binder& node) {
    ExamplePreview::OnBind(node);
    node("CustomControlHolder", sliderHolder);
    node("DorpdownBoxHolder", dropdownHolder);
}

void CustomControlExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    slideBar = AddSubitemToNode<SlideBarWithButton>(sliderHolder);
    slideBar->SetSliderRange(0, 10);
    dropdown = AddSubitemToNode<DropdownBox>(dropdownHolder);
    dropdown->SetValueChangedListener([](int32_t index) { Log::Info("{0}", index); });
    dropdown->InitOptions({"OPTION 1", "Test 1", "TAAA 2"});
    dropdown->SetOption(1, "TEST 2");
    dropdown->AddOption("ADD OPTION.");
    dropdown->SelectOption(3);
}

// ---- lists ----

void ExampleUIItem::OnBind(Binder& node) {
    node("btn_bg", &ExampleUIItem::OnClick);
    node("txt_title", title);
    node("dropdown", dropdown);
    node("dropdown/txt_dropdown", description);
}

void ExampleUIItem::Binding(const Ref<Model_ExampleUIItem>& data, int) {
    model = data;
    title->SetText(data->Title);
    description->SetText(data->Description);
    ShowDropdownPanel();
}

void ExampleUIItem::OnClick() {
    model->IsDropdown = !model->IsDropdown;
    OnSelect();
}

void ExampleUIItem::ShowDropdownPanel() { dropdown->SetActive(model && model->IsDropdown); }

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
    Vector2 GetViewSizeForIndex(int index) override {
        constexpr float unfolded = 30;
        return SingleSelectableTableViewAdapte::GetViewSizeForIndex(index) +
               Vector2(0, GetDataByIndex(index)->IsDropdown ? unfolded : 0);
    }
};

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
    node("VerticalTableView", vertical);
    node("HorizontalTableView", horizontal);
}

void TableViewExamplePreview::OnInitializeComponent() {
    ExamplePreview::OnInitializeComponent();
    const std::vector<Ref<Model_ExampleUIItem>> rows = FakeDatas();
    horizontal->SetAdapter(Make<ExampleAdapter>(this, rows));
    vertical->SetAdapter(Make<CustomTableViewAdapter>(this, rows));
}

void ItemPrensenterTestView::OnInitializeComponent() {
    ItemPresenterInfoList cards{Make<ItemInfo>(ItemIds::RandomRelocator, 1),
                                Make<ItemInfo>(ItemIds::AdvancedRelocator, 1)};
    for (const HeroMaterialConfig::Material& material : HeroMaterialConfig::All())
        if (material.Type == HeroMaterialConfig::EnumMaterialType::Type_Attack)
            cards.push_back(Make<HeroMaterialCardInfo>(material.Key));
    for (const HeroConfigLine& hero : HeroConfig::DataList())
        cards.push_back(Make<HeroCardInfo>(hero.Id, EnumHeroDataSource::Others));
    ShowRows<ItemPresenter>(mTableView, cards);
}
