#pragma once
// How to write a list. A row is an item with a template and a function Binding. The view shows its data, and calls
// ShowRows again when they change. Cells are reused, and the list keeps its scroll position.
//
//   void RankCell::Binding(const Ref<RankInfo>& rank, int index) {             the index may be left out
//       rank->Score.Subscribe({this, &RankCell::ShowScore}).AddTo(WhileBound());
//   }
//
//   ShowRows<RankCell>(mTable, ranks);               a list or a grid; a ReactiveCollection is followed, others copied
//   ShowRows<RankCell>(mTable, ranks, [this](RankCell& row, const Ref<RankInfo>& rank, int index) {...});
//                                                    in place of Binding. For a selection: mTable->RefreshDisplay()
//   ShowItems<RewardCell>(mRewardsNode, rewards);    a few that don't scroll, in a row, column or grid; lambda alike
//
// Rows of several kinds, or of heights of their own:
//
//   RowList rows;
//   rows.Add<HeadingCell>(title);
//   for (const Ref<Member>& member : members) rows.Add<MemberCell>(member).Height(member == mOpen ? 240 : 112);
//   rows.Add<MoreCell>([this](MoreCell& row) { row.OnPress = {this, &MembersView::LoadMore}; });
//   ShowRows(mTable, rows);

#include "engine/reactive/ReactiveCollection.h"
#include "ui/core/UIObject.h"
#include "ui/lists/TableView.h"

// What the forms above share, whatever their types.
namespace Rows {

using Kind = Ref<UIItem> (*)();  // makes a row of its class, and stands for that class
template <class ROW>
Ref<UIItem> MakeRow() {
    return Make<ROW>();
}

struct Source {
    Kind Make;
    Function<int> Count;
    Callback<UIItem&, int> Bind;
    Callback<Callback<>, DisposableGroup&> Follow;  // subscribes to the changes of live data
};
void Show(Ptr<TableView> table, Source source);
Ptr<UIItem> At(Ptr<TableView> table, int index);

template <class ROW, class DATA, class BIND>
void BindRow(ROW& row, const DATA& data, int index, const BIND& bind) {
    if constexpr (std::is_invocable_v<BIND, ROW&, const DATA&, int>)
        bind(row, data, index);
    else if constexpr (!std::is_null_pointer_v<BIND>)
        bind(row, data);
    else if constexpr (requires { row.Binding(data, index); })
        row.Binding(data, index);
    else
        row.Binding(data);
}

}  // namespace Rows

// The row that shows an index now: none while that is out of view.
template <class ROW>
Ptr<ROW> RowAt(Ptr<TableView> table, int index) {
    return Cast<ROW>(Rows::At(table, index));
}

class RowList {
public:
    struct Row {
        Rows::Kind Kind;
        Callback<UIItem&, int> Bind;
        float Length = 0;  // along the list; 0: that of its template
        void Height(float height) { Length = height; }
    };

    // With the data of its Binding, or a lambda that takes the row.
    template <class ROW, class DATA>
    Row& Add(DATA data) {
        return All.emplace_back(Row{&Rows::MakeRow<ROW>, [data](UIItem& row, int index) {
                                        if constexpr (std::is_invocable_v<DATA, ROW&>)
                                            data(static_cast<ROW&>(row));
                                        else
                                            Rows::BindRow(static_cast<ROW&>(row), data, index, nullptr);
                                    }});
    }
    int Count() const { return static_cast<int>(All.size()); }

    std::vector<Row> All;
};

template <class ROW, class DATAS, class BIND>
auto UIContainer::ShowRows(Ptr<TableView> table, const DATAS& datas, BIND bind) {
    Rows::Source source{&Rows::MakeRow<ROW>};
    auto bindRow = [datas, bind](UIItem& row, int index) {
        const auto data = datas[index];  // a copy, as the row may change the list
        Rows::BindRow(static_cast<ROW&>(row), data, index, bind);
    };
    source.Bind = {this, std::move(bindRow)};
    if constexpr (requires { datas.ObserveCountChanged(); }) {
        source.Count = [datas] { return datas.Count(); };
        source.Follow = [datas](const Callback<>& changed, DisposableGroup& group) {
            FollowChanges(datas, changed, group);
        };
    } else {
        source.Count = [count = static_cast<int>(datas.size())] { return count; };
    }
    Rows::Show(table, std::move(source));
}

// Returns the items.
template <class ITEM, class DATAS, class BIND>
auto UIContainer::ShowItems(Ptr<Node> node, const DATAS& datas, BIND bind) {
    RefList<ITEM> shown;
    for (const Ref<UIItem>& item : KeepItems(node, datas.size(), typeid(ITEM), &Rows::MakeRow<ITEM>)) {
        const int index = static_cast<int>(shown.size());
        Rows::BindRow(*shown.emplace_back(static_cast<ITEM*>(item.Raw())), datas[index], index, bind);
    }
    return shown;
}
