/*
 * Fills tables with rows, through one adapter for rows of a single kind and another for lists that
 * mix kinds. Rows::Show and ShowRows keep the table's adapter where it fits, give it the new data
 * and then call Fill, which rebuilds the table or sets the new adapter. The data must be in place
 * before Fill, since the table reads counts and sizes from the adapter. Rows::At goes the other
 * way, from an index to the row on show.
 */
#include "ui/lists/Rows.h"

#include <map>

#include "ui/lists/PageTurn.h"
#include "ui/lists/TableViewAdapter.h"

namespace {

class RowsOfOneKind final : public TableAdapterCore {
public:
    Rows::Kind Kind() const { return mSource.Make; }
    void SetSource(Rows::Source source) {
        mSource = std::move(source);
        // Subscriptions to the old source must go before new ones join the same group, or the old
        // data would still cause rebuilds.
        mFollowing.Clear();
        mSource.Follow(Callback<>(this, [this] { NotifyLater(); }), mFollowing);
    }
    Ptr<UIItem> RowAt(int index) { return Cast<UIItem>(ItemOf(GetViewByIndex(index))); }

    int GetCount() override { return mSource.Count(); }
    void OnListViewDestroy() override {
        TableAdapterCore::OnListViewDestroy();
        SetSource({});
    }

private:
    Ref<UIObject> MakeItem() override { return mSource.Make(); }
    void BindItem(UIObject& item, int index) override { mSource.Bind(static_cast<UIItem&>(item), index); }
    // The base ends WhileBound(); these rows have nothing else to undo.
    void ClearItem(UIObject&) override {}
    void UnbindItem(UIObject&) override {}

    Rows::Source mSource{};
    DisposableGroup mFollowing;
};

// A cell is a bare node that keeps a row of each kind that it has shown, and shows one of them.
class RowsOfManyKinds final : public BaseListViewAdapter {
public:
    explicit RowsOfManyKinds(TableView& table) : mTable(table) { UseDynamicSize = true; }
    void SetRows(UIContainer& owner, RowList rows) {
        mOwner = &owner;
        mRows = std::move(rows.All);
    }
    Ptr<UIItem> RowAt(int index) {
        Ptr<Node> cell = GetViewByIndex(index);
        return cell ? Ptr<UIItem>(mCells[cell.Raw()].Shown) : nullptr;
    }

    int GetCount() override { return mOwner.Lock() ? static_cast<int>(mRows.size()) : 0; }
    Ref<Node> MakeCell(Ptr<Node>, Ptr<Node> parent, float) override { return Node::CreateRect("Row", parent); }
    Vector2 GetViewSizeForIndex(int index) override {
        if (index >= GetCount()) return {};
        const RowList::Row& row = mRows[index];
        Vector2 size = SizeOf(row.Kind);
        // Length replaces the size along the scrolling axis: in a vertical table a template of 300
        // by 80 with Length 120 gives 300 by 120, and with Length 0 it stays as it is.
        if (row.Length > 0) size[mTable.Vertical ? 1 : 0] = row.Length;
        return size;
    }

    void ShowView(int index, Ptr<Node> node) override {
        // A cell used again may still show another row, whose binding must end first.
        HideView(index, node);
        const RowList::Row row = mRows.at(index);  // a copy, as the row may change the list
        Vector2 size = GetViewSizeForIndex(index);
        for (int axis : {0, 1})
            if (node->AnchorMin()[axis] != node->AnchorMax()[axis]) size[axis] = node->Size()[axis];  // it stretches
        node->SetSize(size);

        Cell& cell = mCells[node.Raw()];
        Ref<UIItem>& keptRow = cell.RowsByKind[row.Kind];
        if (!keptRow) keptRow = MakeRow(row.Kind, node);
        const Ref<UIItem> item = keptRow;
        // Set before Bind runs, so that a HideView during it finds this row and ends its binding.
        cell.Shown = item;
        item->Root()->FillParent();
        item->Show();
        row.Bind(*item, index);
    }
    void HideView(int, Ptr<Node> node) override {
        // Shown is emptied first, so a second HideView for the cell does nothing.
        const Ref<UIItem> item = std::exchange(mCells[node.Raw()].Shown, nullptr);
        if (!item) return;
        item->EndBinding();
        item->Hide();
    }
    void DestroyCell(Ptr<Node> node) override {
        // mCells is keyed by the node's address, so the entry leaves the map before the node is
        // destroyed; a later node at that address then starts without rows.
        if (const auto cell = mCells.extract(node.Raw())) cell.mapped().DestroyRows();
        Destroy(node);
    }
    void OnListViewDestroy() override {
        for (const auto& [node, cell] : std::exchange(mCells, {})) cell.DestroyRows();
        mRows.clear();
    }

private:
    struct Cell {
        std::map<Rows::Kind, Ref<UIItem>> RowsByKind;
        Ref<UIItem> Shown;

        void DestroyRows() const {
            for (const auto& [kind, row] : RowsByKind)
                if (row) row->Destroy();
        }
    };

    static Ref<UIItem> MakeRow(Rows::Kind kind, Ptr<Node> parent) {
        const Ref<UIItem> item = kind();
        item->SetParent(parent);
        if (!item->Initialize()) throw std::logic_error(item->Name() + " has no template");
        return item;
    }
    // Measures a kind once, with a sample row that is placed in the table's content and destroyed
    // again, then answers from mSizes.
    Vector2 SizeOf(Rows::Kind kind) {
        if (const auto known = mSizes.find(kind); known != mSizes.end()) return known->second;
        const Ref<UIItem> sample = MakeRow(kind, mTable.Content());
        const Vector2 size = sample->GetSize();
        sample->Destroy();
        mSizes[kind] = size;
        return size;
    }

    TableView& mTable;         // owns this
    Weak<UIContainer> mOwner;  // fills the rows: without it there are none
    std::vector<RowList::Row> mRows;
    std::map<Node*, Cell> mCells;
    std::map<Rows::Kind, Vector2> mSizes;  // of their templates
};

void Fill(TableView& table, const Ref<BaseListViewAdapter>& adapter) {
    // Read before SetAdapter, after which a table filled for the first time would seem to have had
    // rows, too.
    const bool hadRows = table.Adapter() != nullptr;
    if (table.Adapter() == adapter)
        table.Rebuild();
    else
        table.SetAdapter(adapter);
    if (hadRows && PageTurn::IsUnderWay()) table.ResetScroll();
}

}  // namespace

void Rows::Show(Ptr<TableView> table, Source source) {
    Ref<RowsOfOneKind> adapter = Cast<RowsOfOneKind>(table->Adapter());
    // Existing cells hold rows made by the old kind's function, so another kind needs a new
    // adapter.
    if (!adapter || adapter->Kind() != source.Make) adapter = Make<RowsOfOneKind>();
    adapter->SetSource(std::move(source));
    Fill(*table, adapter);
}

void UIContainer::ShowRows(Ptr<TableView> table, RowList rows) {
    Ref<RowsOfManyKinds> adapter = Cast<RowsOfManyKinds>(table->Adapter());
    // Its cells take rows of any kind, so the adapter is kept whatever the new list contains.
    if (!adapter) adapter = Make<RowsOfManyKinds>(*table);
    adapter->SetRows(*this, std::move(rows));
    Fill(*table, adapter);
}

Ptr<UIItem> Rows::At(Ptr<TableView> table, int index) {
    // The result is null if the row is out of view or the table has neither of these adapters.
    table->Settle();
    if (Ptr<RowsOfOneKind> rows = Cast<RowsOfOneKind>(table->Adapter())) return rows->RowAt(index);
    if (Ptr<RowsOfManyKinds> rows = Cast<RowsOfManyKinds>(table->Adapter())) return rows->RowAt(index);
    return nullptr;
}
