/*
 * Tests the image, player head, badge, progress bar and price button controls on the board that
 * ControlTest lays out. The fixture registers one Pictures object as the source of both hot images
 * and heads. It keeps the latest request in `waiting` until a test calls Arrive, and `indicators`
 * tells how many download signs are alive, so every stage of a load can be checked without a real
 * one. Grown and Gallery have no expectations of their own: they fill a screen and hand it to
 * EngineTest::Picture.
 */
#include "config/types/GuideTarget.h"
#include "ui/controls/ControlTest.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/assets/Template.h"
#include "ui/controls/IconNumberButton.h"
#include "ui/controls/PrefabContent.h"
#include "ui/controls/ProgressBars.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/style/StyledToggleButton.h"

namespace {

// Pictures that come when the test says so.
struct Pictures : Counted, IUIHotImageBiz, IPlayerHeadBiz {
    bool IsCached(const std::string&) override { return false; }
    // The prefix picks the path a test takes: "far_1" has to be downloaded and waits for Arrive,
    // while "icon_gold" is looked up in the local sprites.
    bool NeedDownload(const std::string& id) override { return id.starts_with("far"); }
    bool IsInLocal(const std::string& id) override { return SpritePathHelperGame::IsInLoacal(id); }
    Ref<Sprite> LoadFromLocal(const std::string& id) override { return SpriteCollectionManager::GetSprite(id); }
    // Counts up when a sign is made and down when its handle ends, so the number is that of the
    // signs now alive, not of all that were ever made.
    Disposable CreateDownloadingIndicator(Ptr<Node> parent) override {
        ++indicators;
        return Disposable([this] { --indicators; });
    }
    Disposable AsynLoad(const std::string& id, const Callback<Ptr<Sprite>>& call) override { return Begin(id, call); }
    Disposable AsynLoadHead(const PlayerHeadContext& head, const Callback<Ptr<Sprite>>& call) override {
        return Begin(head.Uid, call);
    }
    // There is one slot, so a new request overwrites the last. The handle clears it only while its
    // own id is still there: if "far_2" has begun by the time the handle of "far_1" is dropped,
    // "far_2" stays.
    Disposable Begin(const std::string& id, const Callback<Ptr<Sprite>>& call) {
        waiting = {id, call};
        return Disposable([this, id] {
            if (waiting.first == id) waiting = {};
        });
    }
    // The control's callback runs inside this call, so a test can check its effects on the next
    // line.
    void Arrive(Ptr<Sprite> picture) { waiting.second(picture); }

    int indicators = 0;
    std::pair<std::string, Callback<Ptr<Sprite>>> waiting;
};

class ControlsTest : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        // One object serves under both interfaces, so a request for a head and one for an image
        // end up in the same `waiting`.
        Ref<Pictures> made = Make<Pictures>();
        ControlBizRegister::RegisterBiz(Ref<IUIHotImageBiz>(made));
        ControlBizRegister::RegisterBiz(Ref<IPlayerHeadBiz>(made));
        mPictures = made;
    }
    static Ref<Sprite> Picture(int width, int height) { return Sprite::Create(Texture::Create(width, height)); }
    Ptr<Pictures> mPictures;
};

TEST_F(ControlsTest, AHotImageShowsWhatLiesHereAtOnceAndLoadsTheRest) {
    Ptr<UIHotImage> image = Add<UIHotImage>({}, {60, 60});
    int loaded = 0;
    image->OnLoadOKCallback = [&] { ++loaded; };
    image->SetHotImageId("icon_gold");
    EXPECT_EQ(image->ShownSprite()->Name(), "icon_gold");
    // A local picture is reported from within SetHotImageId: no frame and no Arrive lie between.
    EXPECT_EQ(loaded, 1);

    image->OnLoadOKCallback = [&] { ++loaded; };
    image->SetCustomSizeAfterDownloading({60, 60}, false);
    image->SetHotImageId("far_1");
    EXPECT_EQ(mPictures->indicators, 1);
    EXPECT_EQ(image->ShownSprite()->Name(), "icon_gold") << "until the new one is there";
    // A second id while the first is still loading takes its place, and the sign that is already
    // there is not doubled.
    image->SetHotImageId("far_2");
    EXPECT_EQ(mPictures->waiting.first, "far_2");
    EXPECT_EQ(mPictures->indicators, 1);
    mPictures->Arrive(Picture(100, 50));
    EXPECT_EQ(mPictures->indicators, 0);
    EXPECT_EQ(loaded, 2);
    EXPECT_EQ(image->ShownSprite()->Size(), (Vector2{100, 50}));
    // The picture is 100 by 50 and the place 60 by 60, which gives the ratios 60 / 100 = 0.6 and
    // 60 / 50 = 1.2. The larger one is expected, so the picture covers the place at 120 by 60
    // instead of fitting inside it.
    EXPECT_NEAR(image->GetNode()->LocalScale().x, 1.2, 0.001);

    image->SetHotImageId("far_3");
    // An empty id gives up the load under way along with its sign, but the last picture stays on
    // view.
    image->SetHotImageId("");
    EXPECT_EQ(mPictures->waiting.first, "");
    EXPECT_EQ(mPictures->indicators, 0);
    EXPECT_TRUE(image->ShownSprite());
}

TEST_F(ControlsTest, AHotImageKeepsTheShapeOfItsPicture) {
    struct Shape {
        Vector2 picture, place;
        float width, part;  // that is drawn, and of the picture
    };
    // Both pictures are drawn 100 high. The icon grows from 64 to 100 each way and leaves the rest
    // of the 200 wide place free. The poster would be 300 wide, so it is cut to 200 and shows 200
    // / 300 = 2/3 of its width.
    const Shape icon{{64, 64}, {200, 100}, 100, 1}, poster{{300, 100}, {200, 100}, 200, 2.0f / 3};
    for (const Shape& each : {icon, poster}) {
        Ptr<UIHotImage> image = Add<UIHotImage>({}, each.place);
        image->SetSprite(Picture(static_cast<int>(each.picture.x), static_cast<int>(each.picture.y)));
        MeshBuilder mesh;
        image->OnPopulateMesh(mesh);
        // Vertices 0 and 1 differ in x by the drawn width, and their uv by the part of the picture
        // that is used.
        EXPECT_FLOAT_EQ(mesh.vertices[1].position.x - mesh.vertices[0].position.x, each.width);
        EXPECT_FLOAT_EQ(mesh.vertices[1].uv[0].x - mesh.vertices[0].uv[0].x, each.part);
    }
}

TEST_F(ControlsTest, AMissingPictureLeavesThatOfTheTemplateOrASign) {
    Ptr<UIHotImage> image = Add<UIHotImage>({}, {60, 60});
    image->SetHotImageId("icon_gold");
    // This id has no "far" prefix, so nothing is requested and the image has to settle at once on
    // what to show.
    image->SetHotImageId("nobody knows it");
    EXPECT_EQ(mPictures->waiting.first, "");
    EXPECT_EQ(image->ShownSprite()->Name(), "no_iconFlag") << "not that of the row's last thing";
    // A sprite set directly counts as the image's own. It comes back for an unknown id even though
    // "icon_gold" was shown in between.
    image->SetSprite(SpriteCollectionManager::GetSprite("btn_effect"));
    image->SetHotImageId("icon_gold");
    image->SetHotImageId("nor this");
    EXPECT_EQ(image->ShownSprite()->Name(), "btn_effect");

    // Gives an image a sprite by an unknown name and tells whether its mesh has any vertices. The
    // size decides: a place of 64 by 64 gets the sign, one of 400 by 64 gets nothing.
    const auto isDrawn = [this](Vector2 size) {
        Ptr<AdvancedImage> place = Add<AdvancedImage>({}, size);
        place->SetSprite(SpriteCollectionManager::GetSprite("nor this"));
        MeshBuilder mesh;
        place->OnPopulateMesh(mesh);
        return !mesh.vertices.empty();
    };
    EXPECT_TRUE(isDrawn({64, 64}));
    EXPECT_FALSE(isDrawn({400, 64})) << "a frame stays empty";
}

TEST_F(ControlsTest, APictureThatArrivesMayAskForTheNext) {
    Ptr<UIHotImage> image = Add<UIHotImage>();
    // Asks for "far_2" while "far_1" is still being delivered. What the image does to finish the
    // first load must not drop the request that has just begun.
    image->OnLoadOKCallback = Callback<>(image.Raw(), [&] { image->SetHotImageId("far_2"); });
    image->SetHotImageId("far_1");
    mPictures->Arrive(Picture(10, 10));
    EXPECT_EQ(mPictures->waiting.first, "far_2");
    // Destroying the node has to end the handle of the request, which empties `waiting`.
    Destroy(image->GetNode());
    EXPECT_EQ(mPictures->waiting.first, "") << "nobody wants it any more";
}

TEST_F(ControlsTest, AHeadShowsWhatItsVersionSays) {
    Ptr<UIPlayerHead> head = Add<UIPlayerHead>({}, {96, 96});
    // Version 0 shows the built-in "g044" and version 3 requests the player's own picture by uid.
    // In the steps below, 1000017 shows "g044" without a request, and -1 leaves no override sprite
    // at all.
    head->SetPlayerInfo("7001", 0);
    Frame();
    EXPECT_EQ(head->ImgHead()->ShownSprite()->Name(), "g044");
    head->SetPlayerInfo("7001", 3);
    EXPECT_EQ(mPictures->waiting.first, "7001");
    Ref<Sprite> own = Picture(64, 64);
    mPictures->Arrive(own);
    EXPECT_EQ(head->ImgHead()->ShownSprite(), own);
    // The head is reused for another player, as in a row of a list: the picture of 7001 must go at
    // once, not when that of 7002 arrives.
    head->SetPlayerInfo("7002", 4);
    EXPECT_EQ(head->ImgHead()->ShownSprite()->Name(), "g044") << "not the other player's meanwhile";
    head->SetPlayerInfo("7003", 1000017);
    // The request for 7002 was still open, so the change to 7003 has dropped it.
    EXPECT_EQ(mPictures->waiting.first, "");
    EXPECT_EQ(head->ImgHead()->ShownSprite()->Name(), "g044");
    head->SetPlayerInfo("7003", -1);
    EXPECT_FALSE(head->ImgHead()->OverrideSprite());
    // A sprite set by hand is replaced in the same way once the head is given a player again.
    head->SetOverrideSprite(own);
    head->SetPlayerInfo("7002", 4);
    EXPECT_EQ(head->ImgHead()->ShownSprite()->Name(), "g044") << "nor a monster's";
}

TEST_F(ControlsTest, ABadgeShortensItsNumber) {
    using Trim = UIRedPointDigital::EnumTrimMode;
    Ptr<UIRedPointDigital> badge = Add<UIRedPointDigital>({}, {44, 44});
    Frame();
    // A badge that was never given a number hides itself.
    EXPECT_FALSE(badge->GetNode()->IsActive());
    // A limit is itself still written out: 99 stays "99" and 100 becomes "99+", 50 stays "50" and
    // 51 becomes "50+". None never shortens, and a mode made from the bare number 7 leaves 100
    // whole too.
    const struct {
        Trim mode;
        int32_t count;
        const char* text;
    } cases[] = {{Trim::Max99, 99, "99"},      {Trim::Max99, 100, "99+"},  {Trim::Max50, 51, "50+"},
                 {Trim::Max999, 1000, "999+"}, {Trim::None, 1234, "1234"}, {Trim::Max50, 50, "50"},
                 {Trim{7}, 100, "100"}};
    // One badge goes through all the cases, so each also shows that nothing of the mode before it
    // remains.
    for (const auto& each : cases) {
        badge->SetTrimMode(each.mode);
        badge->SetDigital(each.count);
        EXPECT_EQ(badge->GetNode()->GetBelow<Text>()->GetText(), each.text);
    }
    badge->SetHasDigital(false);
    EXPECT_FALSE(badge->GetNode()->IsActive());
}

TEST_F(ControlsTest, BarsChangeAtTheirKeyPoints) {
    Ptr<UIProgressBar> bar = Add<UIProgressBar>();
    const Color red{1, 0, 0, 1}, yellow{1, 1, 0, 1}, green{0, 1, 0, 1};
    bar->ForeGround = bar->GetNode()->Add<Image>();
    // Key points and colours belong together by index and need not be sorted. The smallest key
    // that is not below the amount wins: 0.25 goes to 0.3 and red, 0.5 to 0.6 and yellow, 0.9 to 1
    // and green.
    bar->KeyPoint = {1, 0.3f, 0.6f};
    bar->ForeGroundColor = {green, red, yellow};
    for (auto [amount, color] : {std::pair(0.25f, red), {0.5f, yellow}, {0.9f, green}}) {
        bar->SetForeGroundFillAmount(amount);
        EXPECT_EQ(bar->ForeGround->GetColor(), color) << amount;
    }
    // Now 0.9 lies above every key, and -1 says that none applies.
    bar->KeyPoint = {0.3f, 0.6f, 0.8f};
    EXPECT_EQ(bar->GetForeGroundKey(0.9f), -1);

    Ptr<CommonProgressBar> common = Add<CommonProgressBar>({}, {400, 40});
    // A type out of range throws before anything is changed, so the bar still has its first type.
    EXPECT_THROW(common->SetProgressBarType(static_cast<ProgressBarType>(4)), std::out_of_range);
    EXPECT_EQ(common->GetProgressBarType(), ProgressBarType::Blue);
}

TEST_F(ControlsTest, AViewIsToldOfClicksOnAPriceButton) {
    struct ShopItem : UIItem {
        Ref<IconNumberButton> mBtnBuy;
        int bought = 0;
        void OnBind(Binder& node) override { node("Bottom/mBtnBuy", mBtnBuy, &ShopItem::OnBuy); }
        void OnInitGuideObjIdentify() override {
            // The guide gets the node of the inner StyledButton, not that of the IconNumberButton
            // around it.
            mGuide.AddIdentify(mBtnBuy->GetButton()->GetNode(), {Idientify_Index_Enum::Productionsoldierview_25140300});
        }
        void OnBuy() { ++bought; }
    };
    // The template holds no Bottom/mBtnBuy. As it is marked open, the binding creates the button.
    Ref<Node> root = Template::FromText("item {\"open\": true, \"fill\": true}")->Clone(mBoard);
    Ref<ShopItem> item = Make<ShopItem>();
    item->SetRoot(root);
    item->Initialize();
    EXPECT_EQ(UIGuideContainer::GetUIButton(Idientify_Index_Enum::Productionsoldierview_25140300).size(), 1u)
        << "the tutorial knows the button inside it";
    item->mBtnBuy->SetNumberText("250");
    item->mBtnBuy->SetSpriteName("ui_gold");
    Frame();
    // The tap is aimed at the outer node, while the button that reacts sits on ControlNode, which
    // fills it.
    Tap(item->mBtnBuy->GetNode());
    EXPECT_EQ(item->bought, 1);
    item->mBtnBuy->SetInteractable(false);
    Tap(item->mBtnBuy->GetNode());
    EXPECT_EQ(item->bought, 1);
    item->Destroy();
}

TEST_F(ControlsTest, TextsOfButtonsOutliveTheTemplate) {
    Ref<Template> drawn = Template::FromText(
        "view\n    buy {\"size\": [208, 88]}\n        + IconNumberButton {\"label\": \"Buy\"}\n        dot\n");
    Ref<Template> open = Template::FromText("view {\"open\": true}");
    // Both templates are cloned twice, so the second round shows that the first has not used up
    // their texts.
    for (int opened = 0; opened < 2; ++opened) {
        Ref<Node> first = drawn->Clone(mBoard), second = open->Clone(mBoard);
        LocalizeTexts(first);
        LocalizeTexts(second);
        EXPECT_EQ(first->GetBelow<Text>()->GetText(), "Buy") << "from its first frame on";
        // This button is created only after LocalizeTexts has run on its view, so its word has to
        // come from its name: "mBtnClose" gives "Close".
        Bind<StyledButton>(second, "mBtnClose");
        Frame();
        // ControlNode goes in as the first child, which leaves "dot" at index 1 and so drawn over
        // it.
        EXPECT_EQ(first->Find("buy")->Child(1)->Name(), "dot") << "it lies above the button";
        EXPECT_EQ(second->GetBelow<Text>()->GetText(), "Close");
    }
}

// What a view is like that binds controls in a template which nobody has drawn.
TEST_F(ControlsTest, Grown) {
    // The template has no children. Each Bind below names a path and gets back a control that can
    // be filled at once.
    Ref<Node> view = Template::FromText("view {\"open\": true}")->Clone(mBoard);
    Bind<StyledText>(view, "Top/mLblTitle")->SetText("A window that nobody has drawn");
    Bind<StyledTabView>(view, "Top/mTabs")->InitTabs({"Troops", "Heroes", "Items"});
    Bind<StyledText>(view, "Center/mLblName")->SetText("Barracks");
    Bind<UIPlayerHead>(view, "Center/mHead")->SetPlayerInfo("7001", 0);
    Bind<UIHotImage>(view, "Center/mIcon")->SetHotImageId("ui_gold");
    Bind<CommonProgressBar>(view, "Center/mBar")->SetRightText("01:20");
    Bind<Dropdown>(view, "Center/mFilter")->SetOptions({"All troops"});
    Bind<StyledButton>(view, "Bottom/mBtnTrain")->SetButtonText("Train");
    Bind<UIRedPointDigital>(view, "Bottom/mBtnTrain/mRedPoint")->SetDigital(7);
    Ptr<IconNumberButton> finish = Bind<IconNumberButton>(view, "Bottom/mBtnFinish");
    finish->SetSpriteName("ui_gold");
    finish->SetNumberText("250");
    for (const char* name : {"mItem1", "mItem2"}) {
        Ptr<Node> item = Bind<Node>(view, std::string("Low/") + name);
        // The dot inside mBtn is bound before mBtn itself, and the price before mBtnBuy: a path
        // may lead through a node that is made a button only later.
        Bind<UIRedPointDigital>(item, "mBtn/mRedPoint")->SetDigital(7);
        Bind<StyledText>(item, "mLblName")->SetText(name);
        Bind<StyledButton>(item, "mBtnOpen");
        Bind<StyledButton>(item, "mBtn")->SetButtonText("Go");
        Bind<StyledText>(item, "mBtnBuy/mLblPrice")->SetText("$ 4.99");
        Bind<StyledButton>(item, "mBtnBuy");
    }
    Frame();
    Frame();
    EngineTest::Picture("controls-grown");
}

// For a person to look at.
TEST_F(ControlsTest, Gallery) {
    const struct {
        ButtonStyleEnum style;
        const char *label, *price;
    } buttons[] = {{ButtonStyleEnum::LargeButtonNormalYellow, "Finish now", "1,250"},
                   {ButtonStyleEnum::LargeButtonNormalGreen, "Train", "30"},
                   {ButtonStyleEnum::LargeButtonNormalBlue, "Open", "5"}};
    float x = 8;
    for (const auto& each : buttons) {
        Ptr<IconNumberButton> button = Add<IconNumberButton>({x, 16}, {200, 88});
        button->SetButtonStyle(each.style);
        button->SetButtonLabelString(each.label);
        button->SetSpriteName("ui_gold");
        button->SetNumberText(each.price);
        // The buttons are 200 wide with a gap of 8, so they start at 8, 216 and 424.
        x += 208;
    }
    Ptr<TwoIconNumberButton> two = Add<TwoIconNumberButton>({8, 112}, {304, 88});
    two->SetButtonLabelString("Upgrade");
    two->SetSpriteName("ui_gold");
    two->SetNumberText("12,500");
    two->SetIconSprite2(SpriteCollectionManager::GetSprite("btn_effect"));
    two->SetNumberText2("80");
    two->SetNumberTextColorOverride2(EnumTextStyleColorOverride::Warning);
    Ptr<DiscountIconNumberButton> discount = Add<DiscountIconNumberButton>({320, 112}, {304, 88});
    discount->SetButtonLabelString("Buy");
    discount->SetSpriteName("ui_gold");
    discount->SetNumberText("490");
    discount->SetOriginalText("980");
    Ptr<IconNumberButton> bare = Add<IconNumberButton>({8, 208}, {200, 88});
    // An empty name hides the icon, so only the time stands in the row.
    bare->SetSpriteName("");
    bare->SetNumberText("00:12:45");
    bare->SetButtonLabelString("Free in");
    bare->SetInteractable(false);

    float y = 320;
    for (ProgressBarType type : EnumValues<ProgressBarType>()) {
        Ptr<CommonProgressBar> bar = Add<CommonProgressBar>({40, y}, {560, 40});
        bar->SetProgressBarType(type);
        bar->SetLeftText("Barracks");
        bar->SetRightText("01:20:33");
        // The fill grows with the number of the type: 0 gives 0.25, 1 gives 0.5.
        bar->Slider()->SetValue(0.25 * (static_cast<int>(type) + 1));
        y += 56;
    }

    x = 16;
    // Nobody calls Arrive here, so the head of version 3 is drawn as it looks while its picture is
    // on the way.
    for (int32_t version : {0, 3}) {
        Ptr<UIPlayerHead> head = Add<UIPlayerHead>({x, y + 8}, {96, 96});
        head->SetPlayerInfo("7001", version);
        x += 112;
    }
    // Under Max999, 3 and 27 are written out and 1500 becomes "999+".
    for (int32_t count : {3, 27, 1500}) {
        Ptr<UIRedPointDigital> badge = Add<UIRedPointDigital>({x, y + 32}, {44, 44});
        badge->SetTrimMode(UIRedPointDigital::EnumTrimMode::Max999);
        badge->SetDigital(count);
        x += 80;
    }
    // The offsets bring the row to about one middle line: 8 + 96 / 2 and 24 + 64 / 2 are both 56,
    // and the badges lie at 54.
    Add<UIBusyIndicator>({x, y + 24}, {64, 64});
    Ptr<UIHotImage> hot = Add<UIHotImage>({x + 72, y + 24}, {64, 64});
    hot->SetHotImageId("ui_gold");
    Frame();
    Frame();
    EngineTest::Picture("controls");
}

}  // namespace
