/*
 * Keeps one item for each cell of a table, found by the cell's instance id, and passes the table's
 * calls on to the typed adapter's hooks. MakeCell puts an item over a cloned or a grown node and
 * records it. ShowView and HideView look the record up and bind or unbind the item, and its bound
 * flag keeps the two in step. A cell without a record is passed over.
 */
#include "ui/lists/TableViewAdapter.h"

#include "engine/assets/Bind.h"
#include "engine/assets/GrownRow.h"
#include "engine/assets/Template.h"
#include "engine/ui/Image.h"

namespace {

// The background of a row without a drawn template.
class RowGround : public Image {
public:
    void OnGrown() override { SetColor({0.13f, 0.15f, 0.19f, 1}); }
};

}  // namespace

void TableAdapterCore::ShowView(int index, Ptr<Node> cell) {
    Item* item = mItemsByCell.Find(cell->InstanceId());
    if (!item) return;
    // A reference of its own: the row's code may close the window or change the adapter, which
    // empties the map while the row is still binding.
    Ref<UIObject> view = item->view;
    // The flag is set before the row's code runs, as item points into the map. A cell shown for
    // index 3 and then for 4 without a HideView ends the first binding here.
    if (std::exchange(item->bound, true)) {
        view->EndBinding();
        ClearItem(*view);
    }
    BindItem(*view, index);
}

void TableAdapterCore::HideView(int index, Ptr<Node> cell) {
    Item* item = mItemsByCell.Find(cell->InstanceId());
    if (!item || !std::exchange(item->bound, false)) return;
    Ref<UIObject> view = item->view;
    view->EndBinding();
    UnbindItem(*view);
}

Ref<Node> TableAdapterCore::MakeCell(Ptr<Node> prefab, Ptr<Node> parent, float room) {
    Ref<UIObject> item = MakeItemOver(prefab, parent);
    if (item && PlaceAsRow(item->Root(), room)) {  // this copy still has the old places
        Ref<UIObject> unplaced = std::exchange(item, MakeItemOver(prefab, parent));
        unplaced->Destroy();  // at once, as it kept the template in use
    }
    if (!item) return nullptr;
    mItemsByCell[item->Root()->InstanceId()].view = item;
    return item->Root();
}

void TableAdapterCore::DestroyCell(Ptr<Node> cell) {
    if (Ref<UIObject> item = ItemOf(cell)) {
        mItemsByCell.Remove(cell->InstanceId());
        item->Destroy();
    }
}

Ref<UIObject> TableAdapterCore::MakeItemOver(Ptr<Node> prefab, Ptr<Node> parent) {
    Ref<UIObject> item = MakeItem();
    if (!prefab && mUndrawnTemplate) prefab = mUndrawnTemplate->Tree();
    if (prefab) {
        Ref<Node> cell = prefab->Clone(parent);
        cell->SetActive(true);
        item->SetRoot(cell);
    } else {
        item->SetParent(parent);
    }
    if (!item->Initialize()) {
        // Over a prefab a failure is final. Without one, the call repeats with mUndrawnTemplate as
        // its prefab, so it goes no deeper than once.
        if (prefab || !MayGrow(parent)) return nullptr;
        // Nobody has drawn this row: its parts are made when it binds them (Bind.h).
        mUndrawnTemplate = Template::FromText("Row {\"open\": true}");
        return MakeItemOver(nullptr, parent);
    }
    if (MayGrow(item->Root()) && !item->Root()->Get<Graphic>()) Bind<RowGround>(item->Root(), "");
    return item;
}

Ptr<UIObject> TableAdapterCore::ItemOf(Ptr<Node> cell) const {
    const Item* item = cell != nullptr ? mItemsByCell.Find(cell->InstanceId()) : nullptr;
    return item ? Ptr<UIObject>(item->view) : nullptr;
}

std::vector<Ref<UIObject>> TableAdapterCore::Items() const {
    std::vector<Ref<UIObject>> items;
    for (const auto& [id, item] : mItemsByCell)
        if (item.view) items.push_back(item.view);
    return items;
}

void TableAdapterCore::OnListViewDestroy() {
    // Items() is a copy, so a row that changes the map while it is destroyed doesn't upset the
    // loop.
    for (const Ref<UIObject>& item : Items()) item->Destroy();
    mItemsByCell.Clear();
    mUndrawnTemplate = nullptr;
}
