#include "ui/lists/Rows.h"

#include <map>

#include "ui/lists/PageTurn.h"
#include "ui/lists/TableViewAdapter.h"

namespace {

class RowsOfOneKind final : public TableAdapterCore {
public:
    Rows::Kind Kind() const { return source.Make; }
    void Take(Rows::Source next) {
        source = std::move(next);
        following.Clear();
        source.Follow(Callback<>(this, [this] { NotifyLater(); }), following);
    }
    Ptr<UIItem> RowAt(int index) { return Cast<UIItem>(ItemOf(GetViewByIndex(index))); }

    int GetCount() override { return source.Count(); }
    void OnListViewDestroy() override {
        TableAdapterCore::OnListViewDestroy();
        Take({});
    }

private:
    Ref<UIObject> MakeItem() override { return source.Make(); }
    void BindItem(UIObject& item, int index) override { source.Bind(static_cast<UIItem&>(item), index); }
    // The base ends WhileBound(); these rows have nothing else to undo.
    void ClearItem(UIObject&) override {}
    void UnbindItem(UIObject&) override {}

    Rows::Source source{};
    DisposableGroup following;
};

// A cell is a bare node that keeps a row of each kind that it has shown, and shows one of them.
class RowsOfManyKinds final : public BaseListViewAdapter {
public:
    explicit RowsOfManyKinds(TableView& table) : table(table) { UseDynamicSize = true; }
    void Take(UIContainer& newOwner, RowList next) {
        owner = &newOwner;
        rows = std::move(next.All);
    }
    Ptr<UIItem> RowAt(int index) {
        Ptr<Node> cell = GetViewByIndex(index);
        return cell ? Ptr<UIItem>(cells[cell.Raw()].Shown) : nullptr;
    }

    int GetCount() override { return owner.Lock() ? static_cast<int>(rows.size()) : 0; }
    Ref<Node> MakeCell(Ptr<Node>, Ptr<Node> parent, float) override { return Node::CreateRect("Row", parent); }
    Vector2 GetViewSizeForIndex(int index) override {
        if (index >= GetCount()) return {};
        const RowList::Row& row = rows[index];
        Vector2 size = SizeOf(row.Kind);
        if (row.Length > 0) size[table.Vertical ? 1 : 0] = row.Length;
        return size;
    }

    void ShowView(int index, Ptr<Node> node) override {
        HideView(index, node);
        const RowList::Row row = rows.at(index);  // a copy, as the row may change the list
        Vector2 size = GetViewSizeForIndex(index);
        for (int axis : {0, 1})
            if (node->AnchorMin()[axis] != node->AnchorMax()[axis]) size[axis] = node->Size()[axis];  // it stretches
        node->SetSize(size);

        Cell& cell = cells[node.Raw()];
        Ref<UIItem>& kept = cell.Kinds[row.Kind];
        if (!kept) kept = MakeRow(row.Kind, node);
        const Ref<UIItem> item = cell.Shown = kept;
        item->Root()->FillParent();
        item->Show();
        row.Bind(*item, index);
    }
    void HideView(int, Ptr<Node> node) override {
        const Ref<UIItem> item = std::exchange(cells[node.Raw()].Shown, nullptr);
        if (!item) return;
        item->EndBinding();
        item->Hide();
    }
    void DestroyCell(Ptr<Node> node) override {
        if (const auto cell = cells.extract(node.Raw()))
            for (const auto& [kind, item] : cell.mapped().Kinds)
                if (item) item->Destroy();
        Destroy(node);
    }
    void OnListViewDestroy() override {
        for (const auto& [node, cell] : std::exchange(cells, {}))
            for (const auto& [kind, item] : cell.Kinds)
                if (item) item->Destroy();
        rows.clear();
    }

private:
    struct Cell {
        std::map<Rows::Kind, Ref<UIItem>> Kinds;
        Ref<UIItem> Shown;
    };

    static Ref<UIItem> MakeRow(Rows::Kind kind, Ptr<Node> parent) {
        const Ref<UIItem> item = kind();
        item->SetParent(parent);
        if (!item->Initialize()) throw std::logic_error(item->Name() + " has no template");
        return item;
    }
    Vector2 SizeOf(Rows::Kind kind) {
        if (const auto known = sizes.find(kind); known != sizes.end()) return known->second;
        const Ref<UIItem> sample = MakeRow(kind, table.Content());
        const Vector2 size = sizes[kind] = sample->GetSize();
        sample->Destroy();
        return size;
    }

    TableView& table;  // owns this
    Weak<UIContainer> owner;
    std::vector<RowList::Row> rows;
    std::map<Node*, Cell> cells;
    std::map<Rows::Kind, Vector2> sizes;  // of their templates
};

void Fill(TableView& table, const Ref<BaseListViewAdapter>& adapter) {
    const bool hadRows = table.Adapter() != nullptr;
    table.Adapter() == adapter ? table.Rebuild() : table.SetAdapter(adapter);
    if (hadRows && PageTurn::IsUnderWay()) table.ResetScroll();
}

}  // namespace

void Rows::Show(Ptr<TableView> table, Source source) {
    Ref<RowsOfOneKind> adapter = Cast<RowsOfOneKind>(table->Adapter());
    if (!adapter || adapter->Kind() != source.Make) adapter = Make<RowsOfOneKind>();
    adapter->Take(std::move(source));
    Fill(*table, adapter);
}

void UIContainer::ShowRows(Ptr<TableView> table, RowList rows) {
    Ref<RowsOfManyKinds> adapter = Cast<RowsOfManyKinds>(table->Adapter());
    if (!adapter) adapter = Make<RowsOfManyKinds>(*table);
    adapter->Take(*this, std::move(rows));
    Fill(*table, adapter);
}

Ptr<UIItem> Rows::At(Ptr<TableView> table, int index) {
    table->Settle();
    if (Ptr<RowsOfOneKind> rows = Cast<RowsOfOneKind>(table->Adapter())) return rows->RowAt(index);
    if (Ptr<RowsOfManyKinds> rows = Cast<RowsOfManyKinds>(table->Adapter())) return rows->RowAt(index);
    return nullptr;
}
