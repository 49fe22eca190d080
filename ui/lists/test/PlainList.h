/*
 * Builds a table of numbered name-and-score rows next to a given table and times both in the same
 * benchmark loop. MakePlainList clones the rows from a small template and fills them through an
 * adapter, and a Scrolling for each table moves it and does the work of a frame. Both hang under
 * the same parent, so the one not being timed is switched off.
 */
#pragma once
// For benchmarks: compares a list of plain rows with any other list, both scrolled by one row per frame.

#include "engine/Engine.h"
#include "engine/assets/Template.h"
#include "engine/test/Beside.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"
#include "ui/lists/TableViewAdapter.h"

struct PlainRow : UIItem {
    Ref<Text> name, score;
    void OnBind(Binder& node) override { node("name", name)("score", score); }
    void Binding(int data, int index) {
        name->SetText("player " + std::to_string(data));
        score->SetText(std::to_string(data * 10));
    }
};

constexpr float plainRowHeight = 80;

inline Ref<TableView> MakePlainList(Ptr<Node> parent, int rows, Vector2 size) {
    constexpr const char* drawn = R"(list
    + TableView {"content": "Content", "prefab": "Cell", "horizontal": false}
    Cell {"size": [640, 80]}
        name {"size": [300, 40]}
            + Text {"fontSize": 24}
        score {"size": [300, 40]}
            + Text {"fontSize": 24}
    Content
)";
    std::vector<int> numbers(rows);
    for (int i = 0; i < rows; ++i) numbers[i] = i;
    const Ref<Node> list = Template::FromText(drawn)->Clone(parent);
    list->SetSize(size);
    list->Get<TableView>()->SetAdapter(Make<TableViewAdapter<Node, int, PlainRow>>(list, numbers));
    return list->Get<TableView>();
}

class Scrolling {
public:
    explicit Scrolling(Ptr<TableView> table) : table(table) {}
    // Calls the late update and the canvas passes itself, so one call covers the move and its
    // layout. With a content of 800 in a viewport of 320 it goes up to 480, and the next step,
    // 560, returns to 0.
    void operator()() {
        at += plainRowHeight;
        if (at > table->getContentSize().y - table->getViewportSize().y) at = 0;
        table->setContentOffset({0, at});
        table->OnLateUpdate();
        Canvas::UpdateAll();
        Canvas::PlaceAll(nullptr);
    }

private:
    Ref<TableView> table;
    float at = 0;
};

// The peer is as large and has as many rows. Each scrolls while the other is hidden.
inline void ScrollBesidePlainRows(benchmark::State& state, Ptr<TableView> table) {
    const Ref<TableView> plain =
        MakePlainList(table->GetNode()->Parent(), table->Adapter()->GetCount(), table->getViewportSize());
    Engine::RunFrame();
    Scrolling scroll(table), scrollPlain(plain);
    BestTime ours, peers;
    for (auto _ : state) {
        table->SetActive(false);
        plain->SetActive(true);
        // Runs once outside the measurement, so work caused by switching the table on doesn't
        // count as scrolling.
        scrollPlain();
        peers.Measure(scrollPlain);
        plain->SetActive(false);
        table->SetActive(true);
        scroll();
        ours.Measure(scroll);
    }
    Report(state, ours, peers);
    Destroy(plain->GetNode());
}
