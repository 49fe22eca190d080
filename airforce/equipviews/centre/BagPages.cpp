/*
 * Lists equipment and components as filtered pages of cards. The base page keeps the chosen tab in
 * mShownTab and calls UpdateTableView whenever the page is shown or the tab changes. The derived
 * pages then collect their things, drop those that the tab excludes, sort the rest and hand them
 * to the table. The handbook pages do this with configuration lines instead of owned objects and
 * block the kinds that the player lacks.
 */
#include "airforce/equipviews/centre/BagPages.h"

#include "airforce/equipviews/EquipViewParts.h"

namespace {

// The values are the indexes that the tab view reports, so their order must match the order of the
// tabs in the page's template.
enum ShapeTab { SingleCellTab, ShapesOfFourTab, SquareTab, LineOfThreeTab, PairTab, CornerTab };

// The tab of each shape: the first entry belongs to the id FirstShape.
constexpr int32_t FirstShape = 1001;
constexpr ShapeTab tabOfShape[] = {SingleCellTab,   SquareTab,       PairTab,        PairTab,         CornerTab,
                                   CornerTab,       CornerTab,       CornerTab,      ShapesOfFourTab, ShapesOfFourTab,
                                   ShapesOfFourTab, ShapesOfFourTab, LineOfThreeTab, LineOfThreeTab};

// Fills whole rows, with at least one empty place after the last card. Empty places are only for the looks, and so are
// those that a page of components has at least.
size_t PlacesFor(size_t cards, size_t columns) { return cards + columns - cards % columns; }
constexpr size_t LeastComponentPlaces = 100;

bool IsBetterComponent(const Tetris_MaterialConfigLine* a, const Tetris_MaterialConfigLine* b) {
    // Higher colours come first, and within a colour higher ids. Both sides are dereferenced, so
    // null lines must not be sorted.
    return std::tie(a->Color, a->Id) > std::tie(b->Color, b->Id);
}

class AfHandBookComponentCell : public AfComponentCell {
public:
    AfHandBookComponentCell() { SetAsset("airplanesystem/prefab/afhandbookcomponentcell.assetbundle"); }

    void Binding(const Tetris_MaterialConfigLine* line) {
        // The line is null for an empty place of the page. Such a cell has no picture, counts as
        // blocked and ignores taps.
        mKind = line;
        SetScaleByValue(GetSize().y);
        SetConfigCell(line);
        SetBlocked(!line || !EquipViews::Air().PluginsCtl.IsHaveComponentByConfigId(line->Id));
    }

private:
    void OnInitializeComponent() override {
        AddButton(Root(), {this, [this] {
                               if (mKind) ShowAfComponentInfoSimpleAlert(*mKind);
                           }});
    }

    const Tetris_MaterialConfigLine* mKind = nullptr;
};

class AfHandBookEquipCell : public AirplaneEquipCell {
public:
    void Binding(const Air_Force_Equip_2ConfigLine* line) {
        // Unlike the component cell, this one needs a real line, as it reads the id below. Its
        // lists aren't padded with empty places.
        mKind = line;
        SetScaleByValue(88);
        SetConfigCell(line);
        SetBlocked(!EquipViews::Air().EquipCtr.IsHaveEquipById(line->Id));
    }

private:
    void OnInitializeComponent() override {
        AddButton(Root(), {this, [this] { EquipViews::Air().UIController.OpenAfEquipInfoViewByConfig(*mKind, 0, 0); }});
    }

    const Air_Force_Equip_2ConfigLine* mKind = nullptr;
};

class AfEquipHandBookCell : public UIItem {
public:
    void Binding(const Air_Force_Equip_SerieConfigLine* series) {
        mTitle->SetText(Lang::GetString(series->Serie));
        // A row of the outer table holds a whole series, so the cards of its equipment are laid
        // out inside the row.
        ShowItems<AfHandBookEquipCell>(mEquipment, Air_Force_Equip_2Config::GetLineListBySerie(series->Serie));
    }

private:
    void OnBind(Binder& node) override { node("NodeTitle/LblTitle", mTitle)("EquipList", mEquipment); }

    Ref<StyledText> mTitle;
    Ref<Node> mEquipment;
};

}  // namespace

void AfFilteredPage::OnBind(Binder& node) { node("TypeTab", mTabs)("Center/ItemTableView", mCards); }

void AfFilteredPage::OnInitializeComponent() { mTabs->onTabChanged.AddListener({this, &AfFilteredPage::ShowTab}); }

void AfFilteredPage::OnShow() {
    mTabs->ResetTabs();
    // Refills the list even if no tab was chosen before. Pages without subscriptions of their own
    // pick up changes made while they were hidden in this way.
    ShowTab(-1);
}

void AfFilteredPage::ShowTab(int32_t index) {
    mShownTab = index;
    UpdateTableView();
    // A shorter list could otherwise start out of sight, at the scroll position of the previous
    // tab. Updates that come from elsewhere call UpdateTableView directly and keep the position.
    mCards->ScrollToCellIndex(0);
}

bool AfFilteredPage::IsShapeShown(int32_t shapeId) const {
    // Shape 1004 gives index 3, which is PairTab. A shape outside the table belongs to no tab, and
    // shows only while none is chosen.
    const int32_t index = shapeId - FirstShape;
    return mShownTab == -1 || (index >= 0 && index < std::ssize(tabOfShape) && tabOfShape[index] == mShownTab);
}

// ---- his equipment, by slots ----

void GearView::OnBind(Binder& node) {
    AfFilteredPage::OnBind(node);
    node("Center/ItemTableView", mGrid)("Center/Empty", mEmptyHint);  // the grid fills the page's mCards
    node("Bottom/mBtnIap", mPlanesButton, [] { EquipViews::Air().UIController.OpenAirplaneShowView(); });
    node("Bottom/mBtnGo", mMarketButton, [] {
        // Goes back to the main screen first, so that the market doesn't open on top of this
        // window.
        UIManager::BackToUIMain();
        EquipViews::Air().UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enBlackMarket);
    });
}

void GearView::OnInitializeComponent() {
    AfFilteredPage::OnInitializeComponent();
    mGrid->OnClickAction = [](Ptr<ItemPresenter> card) {
        EquipViews::Air().UIController.OpenAfEquipInfoViewByBag(Cast<AirplaneEquipInfo>(card->GetContext()));
    };
    // A card's alert can recycle the piece. Components can't change while their page is shown.
    EquipViews::Air()
        .EquipCtr.ReactiveCurAirplaneEquipsFlag.Subscribe({this, [this] { UpdateTableView(); }})
        .AddTo(Disposables());
}

void GearView::UpdateTableView() {
    RefList<AirplaneEquipInfo> pieces = EquipViews::Air().EquipCtr.MapCurAirplaneEquips().Values();
    // Tabs count from 0 and positions from 1, so tab 2 keeps the pieces with Pos 3.
    std::erase_if(pieces, [&](const auto& piece) { return mShownTab != -1 && piece->Config->Pos != mShownTab + 1; });
    SortBy(pieces, AirforceSpec::SortAirforceEquip);
    mGrid->SetCards(pieces);
    // Looks at the filtered list. A tab without pieces therefore shows the hint and the market
    // button even if he owns equipment for other slots.
    mPlanesButton->SetActive(!pieces.empty());
    for (const Ref<Node>& part : {mMarketButton, mEmptyHint}) part->SetActive(pieces.empty());
}

// ---- his components, by shapes ----

void ComponentView::OnBind(Binder& node) {
    AfFilteredPage::OnBind(node);
    node("Center/ItemTableView", mGrid);
}

void ComponentView::UpdateTableView() {
    RefList<AirforceComponentInfo> components = EquipViews::Air().PluginsCtl.DictAirforceComponets().Values();
    // Filters the list of references returned by Values(), so his components themselves aren't
    // touched.
    std::erase_if(components, [&](const auto& each) { return !IsShapeShown(each->Config->Type_Componet); });
    SortBy(components,
           [](const auto& a, const auto& b) { return IsBetterComponent(a->Config.Raw(), b->Config.Raw()); });
    // With 12 components, PlacesFor gives 15 and the minimum of 100 wins. With exactly 100 it
    // gives 105, a whole empty row more.
    mGrid->SetCards(components, std::max(LeastComponentPlaces, PlacesFor(components.size(), /*columns=*/5)));
}

// ---- the handbook ----

void AfComponentBookPanel::UpdateTableView() {
    std::vector<const Tetris_MaterialConfigLine*> lines;
    for (const Tetris_MaterialConfigLine& line : Tetris_MaterialConfig::DataList())
        if (IsShapeShown(line.Type_Componet)) lines.push_back(&line);
    // Must come before the resize, which appends null lines that the comparison can't read.
    SortBy(lines, IsBetterComponent);
    // The minimum is applied before rounding here, so even a few lines give 104 places: 100
    // already fills 25 rows of four, and one more row is added.
    lines.resize(PlacesFor(std::max(LeastComponentPlaces, lines.size()), /*columns=*/4));
    ShowRows<AfHandBookComponentCell>(mCards, lines);
}

void AfEquipHandBookPanel::OnBind(Binder& node) { node("", mCards); }

void AfEquipHandBookPanel::OnInitializeComponent() {
    std::vector<const Air_Force_Equip_SerieConfigLine*> series;
    for (const Air_Force_Equip_SerieConfigLine& line : Air_Force_Equip_SerieConfig::DataList())
        if (!Air_Force_Equip_2Config::GetLineListBySerie(line.Serie).empty()) series.push_back(&line);
    SortBy(series, AirforceSpec::SortAirforceSerie);
    ShowRows<AfEquipHandBookCell>(mCards, series);
}
