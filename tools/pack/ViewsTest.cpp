// The short forms of templates, and pictures that are drawn from their sources.

#include <gmock/gmock.h>

#include "app/localization/Lang.h"
#include "engine/core/LogListener.h"
#include "engine/ui/Image.h"
#include "tools/pack/PackedContent.h"
#include "ui/core/GalleryTest.h"
#include "ui/lists/TableView.h"
#include "ui/lists/TableViewAdapter.h"
#include "ui/style/StyledText.h"

namespace {

// A view of whichever bundle it is given, by path without the ending, so that a test needs no
// class for each template.
class NamedTemplate : public UIItem {
public:
    explicit NamedTemplate(const std::string& bundle = "stylesexample/prefab/partsexamplerow") {
        SetAsset(bundle + ".assetbundle");
    }
    // Leaves a row as its template draws it; the values of the list don't matter.
    void Binding(int, int) {}
    static Ref<NamedTemplate> Open(const std::string& bundle) {
        Ref<NamedTemplate> item = Make<NamedTemplate>(bundle);
        item->SetParent(Agent::windows());
        item->Initialize();
        return item;
    }
};

// The adapter is told the type of its cells, not a bundle, so the bundle has to be part of the
// type.
struct ExampleTile : NamedTemplate {
    ExampleTile() : NamedTemplate("stylesexample/prefab/partsexampletile") {}
};

TEST_F(GalleryTest, SharedParts) {
    // Eleven zeros: only their number counts.
    const std::vector<int> rows(11);
    for (const std::string name : {"partsexamplepage", "partsexamplelists", "partsexamplealert"}) {
        Ref<NamedTemplate> item = NamedTemplate::Open("stylesexample/prefab/" + name);
        // The list called "List" gets the page's rows by the default bundle of NamedTemplate; the
        // others get tiles.
        for (const Ref<TableView>& list : item->Root()->GetAllBelow<TableView>())
            if (list->Name() == "List")
                list->SetAdapter(Make<TableViewAdapter<NamedTemplate, int, NamedTemplate>>(item, rows));
            else
                list->SetAdapter(Make<TableViewAdapter<NamedTemplate, int, ExampleTile>>(item, rows));
        Show(name);
        item->Destroy();
    }
}

struct ShortFormTest : UITest {
    // Goes straight to EngineTest, past UITest. The tests here call OpenWindow themselves, after
    // their content is packed.
    void SetUp() override { EngineTest::SetUp(); }
};

// SDL alone would draw all of it white.
TEST_F(ShortFormTest, AGradientReachesFromEndToEnd) {
    PackedContent content(PackedContent::WithWindows(
        {{"ui/shop/sprites/sky.svg",
          "<svg width=\"8\" height=\"8\"><linearGradient id=\"g\" x1=\"0\" y1=\"0\" x2=\"0\" y2=\"1\">"
          "<stop offset=\"0\" stop-color=\"#000\"/><stop offset=\"1\" stop-color=\"#fff\"/></linearGradient>"
          "<rect width=\"8\" height=\"8\" fill=\"url(#g)\"/></svg>"},
         {"ui/shop.views", "shopview = 400x600\n    Sky = image :sky\n"}}));
    ASSERT_THAT(content.problems, testing::IsEmpty());
    OpenWindow();
    Ref<NamedTemplate> view = NamedTemplate::Open("shop/prefab/shopview");
    const Ptr<Texture> sky = view->Root()->Find("Sky")->Get<Image>()->GetSprite()->GetTexture();
    // The gradient runs from black at the top to white at the bottom. Row 1 lies near the bottom
    // and is about 207 bright, row 6 near the top about 48, so the difference of some 159 clears
    // the 100 asked for.
    EXPECT_GT(sky->Pixel(4, 1).r, sky->Pixel(4, 6).r + 100) << "rows begin at the bottom";
    view->Destroy();
}

TEST_F(ShortFormTest, WordsPlaceAndPartsAreChanged) {
    PackedContent content(PackedContent::WithWindows(
        {{"ui/shop.icons", "coin_[1-2] = plate red|blue 64x32 border=8\n"}, {"ui/shop.views", R"(
offer = row 300x100 gap=10
    Icon = image :coin_2 80
    Name = label w* "A {0}"
    Buy = button small
shopview = 400x600
    Offer = offer topright 10,20
        Name = label red "B"
        Mark[1-2] = dot hidden
    Deep/Down/Other = shop/prefab/offer bottom w*
    Arrow = 72 left {"pivot": [0.5, 0.5], "anchoredPosition": [36, 0]}
)"}}));
    ASSERT_THAT(content.problems, testing::IsEmpty());
    OpenWindow();
    Ref<NamedTemplate> view = NamedTemplate::Open("shop/prefab/shopview");
    Frames(2);
    const auto at = [&](const char* path) { return view->Root()->Find(path); };
    // Measured between centres. The right edge is at 200 - 10 = 190, less half the width of 300
    // gives 40; the top edge is at 300 - 20 = 280, less half the height of 100 gives 230.
    const Vector2 offset = ScreenPoint(at("Offer")) - ScreenPoint(view->Root());
    EXPECT_NEAR(offset.x, 40, 0.01);
    EXPECT_NEAR(offset.y, 230, 0.01);
    // `w*` takes what the row leaves: 300 less the icon's 80, the button's 152 and two gaps of 10
    // is 48.
    EXPECT_EQ(at("Offer/Name")->Size().x, 300 - 80 - 152 - 2 * 10);
    // `w*` stretches it to the view's 400, while the height of 100 still comes from the offer.
    EXPECT_EQ(at("Deep/Down/Other")->Size(), (Vector2{400, 100}));
    EXPECT_EQ(at("Arrow")->Size(), (Vector2{72, 72})) << "fields say more than the words of their line";
    // The word `left` puts the anchor on the left edge, and the fields put the centre 36 from
    // there: 36 - 200 = -164 from the middle of the view.
    EXPECT_NEAR((ScreenPoint(at("Arrow")) - ScreenPoint(view->Root())).x, 36 - 400 / 2, 0.01);
    // Icon, Name and Buy come from the offer, Mark1 and Mark2 are added. Name is changed in place
    // and so isn't counted twice.
    EXPECT_EQ(at("Offer")->Children().size(), 5);
    EXPECT_FALSE(at("Offer/Mark2")->IsActive());

    Ptr<StyledText> name = at("Offer/Name")->Get<StyledText>();
    EXPECT_EQ(name->GetText(), "B");
    EXPECT_EQ(name->CurrentStyle()->Uid, TextStyleEnum::KEL_Red_Medium_);
    // The changes under Offer touch that use alone: the second offer keeps the template's text.
    EXPECT_EQ(at("Deep/Down/Other/Name")->Get<StyledText>()->GetText(), "A {0}");

    Ptr<Image> icon = at("Offer/Icon")->Get<Image>();
    // The border of 8 in the icon's line makes the picture a sliced one.
    EXPECT_EQ(icon->Type(), ImageType::Sliced);
    EXPECT_EQ(icon->GetSprite()->Size(), (Vector2{64, 32}));
    // coin_2 takes the second of `red|blue`, so blue must outweigh red.
    const Color32 middle = icon->GetSprite()->GetTexture()->Pixel(32, 12);
    EXPECT_GT(middle.b, middle.r);
    view->Destroy();
}

TEST_F(ShortFormTest, MistakesAreToldAtTheLineThatMakesThem) {
    PackedContent content({{"parts/a.views", "label\n    $ text\n    + StyledText {\"text\": \"$(text)\"}\n"},
                           {"motifs/box.svg", "<svg><rect width=\"9\" height=\"9\"/></svg>"},
                           {"ui/a.icons", "one = box\none = box\ntwo = bx\nthree = box rosy\n"},
                           {"ui/a.views", R"(view
    A = lable
    B = label @nowhere
    C = label wrap=false
    D = :nothing
loop
    Inner = loop
)"}});
    EXPECT_THAT(content.problems,
                testing::ElementsAre(
                    "ui/a.icons:2: another picture has this name: ui/a_icons/sprites/one",
                    "ui/a.icons:3: there is no motif bx", "ui/a.icons:4: there is no colour, size or place rosy",
                    "ui/a.views:2: A: there is no part, place or component lable",
                    "ui/a.views:3: there is no text nowhere", "ui/a.views:4: C: nothing of it has a field \"wrap\"",
                    testing::StartsWith("ui/a.views:5: + AdvancedImage: \"sprite\" names \"nothing\""),
                    "ui/a.views:6: loop uses itself"));
}

TEST_F(GalleryTest, WhatIsMissingIsToldOnce) {
    std::vector<std::string> errors;
    const Log::Listener hears([&](LogKind kind, std::string_view text) {
        if (kind == LogKind::Error) errors.emplace_back(text);
    });
    // Two rounds make six calls but only two errors: a repeated miss is silent, and Lang::Find may
    // miss without one.
    for (int i = 0; i < 2; ++i) {
        Lang::GetString("no_such_key");
        Lang::Find("maybe_a_key");
        SpriteCollectionManager::GetSprite("no_such_sprite");
    }
    EXPECT_THAT(errors, testing::ElementsAre("there is no text no_such_key", "there is no picture no_such_sprite"));
}

}  // namespace
