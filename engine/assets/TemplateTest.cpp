/*
 * Tests templates from their text to the clone: what the text sets, which mistakes it reports,
 * what survives packing into a bundle, and how an open template grows. Two components of its own
 * stand in for real ones. Caption has fields of many kinds, and Knob binds an inner part when it
 * grows. The fixture lists both, as text and bundle name components only by name.
 */
#include "engine/assets/Template.h"

#include <gmock/gmock.h>

#include "engine/assets/Bind.h"
#include "engine/assets/Bundle.h"
#include "engine/test/EngineTest.h"

namespace {

enum class Side { Left, Right };
// The names that a text may use for the values; the message about a wrong one lists them, too.
ENUM_NAMES(Side, Left, Right)

struct Step {
    // Not 0, so that a step which doesn't mention it shows whether the default was kept.
    int32_t seconds = 1;
    Vector2 to;
    void ListFields(Fields& f) { f("seconds", seconds)("to", to); }
};

struct Caption : Component {
    std::string text = "none";
    // A single byte, so that 300 in a text is too large for it.
    uint8_t size = 20;
    Side side = Side::Left;
    Color color;
    std::vector<Step> steps;
    Ref<Node> target;
    Ref<Caption> next;
    Ref<BytesAsset> bytes;
    void ListFields(Fields& f) override {
        f("text", text)("size", size)("side", side)("color", color)("steps", steps)("target", target)("next", next);
        f("bytes", bytes);
    }
    // Tells a caption that has grown, with an empty text, from one that was only made, with
    // "none".
    void OnGrown() override { text = ""; }
};

struct Knob : Component {
    Ref<Caption> caption;
    void ListFields(Fields& f) override { f("caption", caption); }
    // Binding in here makes parts grow inside a part that is just growing.
    void OnGrown() override {
        GrowSize(this, {200, 60});
        caption = Bind<Caption>(GetNode(), "Caption");
    }
};

class TemplateTest : public EngineTest {
protected:
    void SetUp() override {
        // The engine is set up first, then the types are added to it.
        EngineTest::SetUp();
        ComponentTypes::Add({COMPONENT(Caption), COMPONENT(Knob)});
    }
};

TEST_F(TemplateTest, ATextBecomesATreeWithItsFieldsAndReferences) {
    Ref<Template> drawn = Template::FromText(R"(
# a cell
cell  {"size": [640, 100]}
    + Caption {"text": "{\"odd\"}", "side": "Right", "color": "#ff000080", "size": 24,
               "steps": [{"seconds": 3}, {"to": [1, 2]}], "target": "Top/a name ", "next": "Top"}
    Top  {"fill": true}
        "a name "  {"active": false}
        + Caption {"enabled": false, "target": "."}
)");
    Ref<Node> cell = drawn->Clone();
    Ptr<Caption> caption = cell->Get<Caption>(), top = cell->Find("Top")->Get<Caption>();
    EXPECT_EQ(cell->Name(), "cell(Clone)");
    // "fill" takes the size of the parent, which is the 640 by 100 of the cell.
    EXPECT_EQ(cell->Find("Top")->Size(), (Vector2{640, 100}));
    // Neither the braces nor the escaped quotes in this text may end the JSON early.
    EXPECT_EQ(caption->text, "{\"odd\"}");
    EXPECT_EQ(caption->size, 24);
    EXPECT_EQ(caption->side, Side::Right);
    // The last two digits are the alpha: 80 of ff.
    EXPECT_EQ(caption->color.ToHex(), 0xff000080u);
    ASSERT_EQ(caption->steps.size(), 2u);
    EXPECT_EQ(caption->steps[0].seconds, 3);
    // The second step in the text gives only "to", so its seconds keep the default of 1.
    EXPECT_EQ(caption->steps[1].seconds, 1);
    // The blank at the end of the name survives because the name is quoted. The target is the node
    // in the clone, not the one in the template's tree.
    EXPECT_EQ(caption->target, cell->Find("Top/a name ").Raw());
    EXPECT_FALSE(caption->target->IsActive());
    // The text names the node Top; as the field holds a Caption, it gets the one on that node.
    EXPECT_EQ(caption->next, top.Raw());
    EXPECT_FALSE(top->IsEnabled());
    EXPECT_EQ(top->target, cell);
    // This template isn't open, so Bind finds nothing and makes nothing.
    EXPECT_TRUE(Bind<Caption>(cell, "Top/missing") == nullptr);
}

TEST_F(TemplateTest, EveryMistakeIsToldWithItsLine) {
    std::vector<ContentProblem> problems;
    Make<Template>()->ReadText(R"(cell  {"sise": [1, 2]}
    + Caption {
        "size": 300,
        "side": "Middle"}
    + Captoin
    Top  {"layer": "Nowhere"}
        + Caption {"next": "Bottom", "text": 5}
    + Caption {"target": {}} more
second
)",
                               "cell.template", problems);
    std::vector<std::string> texts;
    for (const ContentProblem& problem : problems) texts.push_back(problem.Text());
    // The order of the problems isn't part of what is tested.
    EXPECT_THAT(texts,
                testing::UnorderedElementsAre(
                    "cell.template:1: cell: there is no field \"sise\"",
                    "cell.template:3: + Caption: \"size\" doesn't hold a number of this size",
                    "cell.template:4: + Caption: \"side\" is one of Left, Right",
                    "cell.template:5: there is no component Captoin", "cell.template:6: there is no layer Nowhere",
                    "cell.template:7: + Caption: \"next\" names \"Bottom\": there is no such Caption",
                    "cell.template:7: + Caption: \"text\" is a text", "cell.template:8: nothing may follow the fields",
                    "cell.template:8: + Caption: \"target\" names something, or is null",
                    "cell.template:9: a second root: second"));
}

TEST_F(TemplateTest, ABundleGivesBackWhatWasPacked) {
    Ref<BytesAsset> picture = Make<BytesAsset>(), shared = Make<BytesAsset>();
    picture->SetName("picture");
    shared->SetName("shared");
    // Any text but "picture" means the shared asset, which goes into the other bundle.
    Template::FindAssets assets = [&](const std::string& text) {
        return std::vector<Ref<Asset>>{text == "picture" ? picture : shared};
    };
    std::vector<ContentProblem> problems;
    Ref<Template> cell = Make<Template>();
    cell->ReadText(R"(cell  {"layer": "", "tag": "Tagged", "size": [640, 100], "pivot": [0, 1]}
    + Caption {"text": "Hi", "steps": [{"to": [1, 2]}], "next": "Top", "bytes": "picture", "enabled": false}
    Top  {"fill": true, "active": false}
        + Caption {"target": ".", "bytes": "shared"}
    Middle  {"size": [20, 20]}
)",
                   "cell", problems, assets);
    // The message is evaluated only if the assertion fails, so problems[0] exists then.
    ASSERT_TRUE(problems.empty()) << problems[0].Text();
    std::vector<std::string> needed, none;
    auto bundleOf = [](const Asset&) { return "common/res"; };
    std::string packed =
        PackBundle("cell", {{cell, "cell", "cell"}, {picture, "picture", "picture", "bytes"}}, bundleOf, needed);
    // The picture is in the bundle itself; only the shared asset has to be sought elsewhere.
    EXPECT_EQ(needed, std::vector<std::string>{"common/res"});

    const std::string shares = PackBundle("res", {{shared, "shared", "shared", "more bytes"}}, bundleOf, none);
    // Must stay open while the cell is loaded, as the cell refers to an asset in it. It is found
    // as "common/res", the name given here, though it was packed as "res".
    Ref<Bundle> common = Make<Bundle>(Make<MemoryStream>(shares), "common/res");
    // The bundle and the template are gone after this line; the copy and the assets it refers to
    // must live on without them.
    Ref<Node> copy = Make<Bundle>(Make<MemoryStream>(packed), "cell")->Load<Template>("cell")->Clone();
    Ptr<Caption> caption = copy->Get<Caption>(), top = copy->Find("Top")->Get<Caption>();
    EXPECT_EQ(copy->Tag(), "Tagged");
    EXPECT_EQ(copy->Find("Top")->Size(), (Vector2{640, 100}));
    // Middle stores no position, and the pivot of its parent is in a corner. It must still sit on
    // its anchor, which is why TreeUnpacker resets the position after MakeRect.
    EXPECT_EQ(copy->Find("Middle")->AnchoredPosition(), Vector2());
    EXPECT_EQ(caption->text, "Hi");
    EXPECT_FALSE(caption->IsEnabled());
    ASSERT_EQ(caption->steps.size(), 1u);
    EXPECT_EQ(caption->steps[0].to, (Vector2{1, 2}));
    // References among nodes and components were stored as numbers and must lead into the copy
    // again.
    EXPECT_EQ(caption->next, top.Raw());
    EXPECT_EQ(top->target, copy);
    EXPECT_EQ(caption->bytes->Bytes, "bytes");
    EXPECT_EQ(top->bytes->Bytes, "more bytes");
    // With one byte missing at the end, the constructor has to throw, before anything is loaded.
    EXPECT_THROW(Make<Bundle>(Make<MemoryStream>(packed.substr(0, packed.size() - 1)), "cell"), BytesError);

    // Thousands of assets with the same bytes would fill all memory.
    std::string twins =
        PackBundle("twins", {{picture, "one", "one", "bytes"}, {shared, "other", "other", "bytes"}}, bundleOf, none);
    const std::string type = "BytesAsset";
    // Searching from the end finds the entry of the second asset. Its offset becomes 0, so both
    // assets claim the same place.
    twins.replace(twins.rfind(type) + type.size(), sizeof(uint32_t), sizeof(uint32_t), '\0');  // where the other begins
    // Cuts the five letters of the second "bytes", so that the file holds them once for two
    // assets.
    twins.resize(twins.size() - 5);
    EXPECT_THROW(Make<Bundle>(Make<MemoryStream>(twins), "twins"), BytesError);
}

// Find never makes anything, while Bind adds what is missing, both to the copy and to the template
// behind it.
TEST_F(TemplateTest, AnOpenTreeGrowsWhatIsBoundAndNothingElse) {
    Ref<Template> open = Template::FromText(R"(view {"open": true}
    Hidden {"active": false}
)");
    Ref<Node> canvas = Node::CreateRect("canvas", nullptr, {640, 1136});
    Ref<Node> view = open->Clone(canvas);
    EXPECT_TRUE(view->Find("Top/mTitle") == nullptr);
    // Hidden is in the text already: it only gets the component and stays inactive.
    Ptr<Caption> title = Bind<Caption>(view, "Top/mTitle"), hidden = Bind<Caption>(view, "Hidden");
    Ptr<Knob> knob = Bind<Knob>(view, "Bottom/mBtn");
    // Binding the same path again gives the same part, not another one.
    EXPECT_EQ(title, Bind<Caption>(view, "Top/mTitle"));
    EXPECT_EQ(title->text, "");
    EXPECT_FALSE(hidden->GetNode()->IsActive());
    EXPECT_EQ(knob->caption->GetNode()->Parent(), knob->GetNode());
    EXPECT_EQ(BindAll<Caption>(view, "List/cell", 3).size(), 3u);
    // y grows upwards, and the knob was bound after the title. Half its height of 60 is 30, so its
    // upper edge must lie below the title.
    EXPECT_LT(knob->GetNode()->Position().y + 30, title->GetNode()->Position().y - 19) << "they stand in a column";

    EXPECT_THAT(GrownParts(), testing::Contains("view/Bottom/mBtn (Knob)"));

    // The template has grown, so a second view has it all, and an inner part cloned by itself grows on.
    Ref<Node> second = open->Clone(canvas);
    EXPECT_TRUE(second->Find("Bottom/mBtn/Caption") != nullptr);
    EXPECT_EQ(second->FindAll("List/cell").size(), 3u);
    // The copy of an inner part still knows its template: mBuy grows in this copy and in the
    // template, so a later clone has it, but `second`, made earlier, doesn't.
    Ref<Node> cell = second->Find("List/cell")->Clone(canvas);
    EXPECT_TRUE(Bind<Knob>(cell, "mBuy") != nullptr);
    EXPECT_TRUE(second->Find("List/cell/mBuy") == nullptr);
    EXPECT_TRUE(open->Clone()->Find("List/cell/mBuy") != nullptr);
}

}  // namespace
