/*
 * Tests views through UIManager, with small templates packed for each test. ShopView and Body
 * append what happens to them to one shared list, and the tests compare that list with the
 * expected order of calls. The cases cover binding and closing, the stacks and the back key,
 * localized template texts, the lifetime of particle effects, and whether closed alerts leave
 * objects behind.
 */
#include "app/localization/LocalizationService.h"
#include "config/types/GuideTarget.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "tools/pack/PackedContent.h"
#include "ui/core/UIButton.h"
#include "ui/core/UITest.h"

namespace {

// Shared by all tests here. SetUp empties it, and the tests often read it with std::exchange, so
// that the next comparison covers just what came after.
std::vector<std::string> calls;

// How a view is written: its parts, and what its buttons do.
class ShopView : public UIView {
public:
    ViewStack Stack() const override { return ViewStack::ActionBar; }
    void OnPause() override { calls.push_back("pause"); }
    void OnResume() override { calls.push_back("resume"); }

    Ref<Image> mIcon;
    Ref<UIButton> mBtnBuy;

protected:
    void OnBind(Binder& node) override {
        node("Top/mIcon", mIcon);
        node("Bottom/mBtnBuy", mBtnBuy, &ShopView::OnBuy);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(Root()->Find("Bottom/mBtnBuy"), {Idientify_Index_Enum::Productionsoldierview_25140300});
    }
    void OnShow() override { calls.push_back("show"); }
    void OnHide() override { calls.push_back("hide"); }

private:
    void OnBuy() {
        calls.push_back("buy");
        Close();
    }
};

struct Body : UIItem {
    // A part that sets its text before its container is initialized.
    struct Price : UIItem {
        // Replaces the 99 of the template. The test of localized texts expects this 50 to survive,
        // though the container is initialized later.
        void OnInitializeComponent() override { Root()->Get<Text>()->SetText("50"); }
    };
    Ref<Price> price;
    void OnBind(Binder& node) override { node("Price", price); }
    void OnReset() override { calls.push_back("body reset"); }
};

class UIViewTest : public UITest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        PackedContent content(
            {{"ui/uicommon/prefab/uiwindow.template",
              Files::Read(SourcePath("content/ui/uicommon/prefab/uiwindow.template")).value()},
             {"ui/uiactionbarviews/prefab/actionbarviewslayer.template",
              "actionbarviewslayer {\"open\": true, \"fill\": true}\n    UI {\"fill\": true}\n        Views {\"fill\": "
              "true}\n"},
             {"ui/uiactionbarviews/prefab/uiactionbar.template", "uiactionbar {\"open\": true}\n"},
             {"texts/en/shop.txt", "greeting Hello\n"},
             {"ui/shop/prefab/shopview.template", "shopview {\"open\": true}\n"},
             {"ui/shop/prefab/spark.template",
              "spark {\"size\": [10, 10]}\n    + ParticleSystem {\"loop\": true, \"rate\": 40}\n"},
             {"ui/shop/prefab/body.template", R"(body {"size": [200, 100]}
    Word
        + Text {"text": "#@here"}
    Known
        + Text {"text": "@greeting"}
    Sample
        + Text {"text": "a name"}
    Price
        + Text {"text": "99"}
)"},
             {"ui/uialertviewitems/prefab/uialertview.template",
              "uialertview {\"fill\": true}\n    BG {\"fill\": true}\n        + Image {}\n    Matter\n"}});
        EXPECT_EQ(content.problems, std::vector<std::string>());
        // The content must be packed before the window opens, since the templates come from there.
        OpenWindow();
        // Drops anything that was recorded during set-up, so that each test starts from an empty
        // list.
        calls.clear();
    }
    using Calls = std::vector<std::string>;
};

TEST_F(UIViewTest, AViewBindsItsPartsAndClosesFromItsOwnButton) {
    Ref<ShopView> view = UIManager::CreateActionBarView<ShopView>();
    Frame();
    ASSERT_TRUE(view);
    EXPECT_TRUE(view->mIcon && view->IsVisible());
    EXPECT_EQ(UIGuideContainer::GetUIButton(Idientify_Index_Enum::Productionsoldierview_25140300).size(), 1u);
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"show", "resume"}));
    int closed = 0;
    view->OnViewClosed.AddListener([&] { ++closed; });
    Tap(view->mBtnBuy->Root());
    // Close adds neither "hide" nor "pause" here: "buy" is the whole record of the tap.
    EXPECT_EQ(calls, Calls{"buy"});
    EXPECT_EQ(closed, 1);
    // The Ref turns false once the view is destroyed, although the variable still exists.
    EXPECT_FALSE(view);
    EXPECT_TRUE(UIManager::ActionBarViewMgr().IsEmpty());
    EXPECT_TRUE(UIGuideContainer::GetUIButton(Idientify_Index_Enum::Productionsoldierview_25140300).empty());
}

TEST_F(UIViewTest, StacksPauseHideAndResume) {
    Ref<ShopView> main = UIManager::CreateActionBarView<ShopView>(),
                  second = UIManager::CreateActionBarView<ShopView>();
    // The first view gives show and resume. The second shows itself, then the first is hidden and
    // paused, and last the second resumes.
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"show", "resume", "show", "hide", "pause", "resume"}));
    auto alert = UIManager::CreateCustomAlert<Body>();
    EXPECT_TRUE(alert->Content->IsVisible());
    EXPECT_EQ(alert->Root()->Name(), "Body");
    // An alert pauses the view below but doesn't hide it, so there is no "hide" in the list.
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"pause", "body reset"}));
    EXPECT_TRUE(UIManager::OnKeyBack());
    EXPECT_FALSE(alert);
    // The first back key closed the alert and the second closes the upper view. Just the latter
    // brings the main view back, so the list holds a single show and resume for both keys.
    EXPECT_TRUE(UIManager::OnKeyBack());
    EXPECT_FALSE(second);
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"show", "resume"}));
    EXPECT_FALSE(UIManager::OnKeyBack()) << "the main view stays";
    EXPECT_TRUE(main);
}

TEST_F(UIViewTest, TextsOfATemplateAreLocalizedOnce) {
    LocalizationService::Instance().SetText("greeting", "Hello");
    auto alert = UIManager::CreateCustomAlert<Body>();
    std::vector<std::string> texts;
    for (const char* name : {"Word", "Known", "Sample", "Price"})
        texts.push_back(alert->Content->Root()->Find(name)->Get<Text>()->GetText());
    // A leading # keeps the rest literally, so "#@here" becomes "@here". "@greeting" is looked up,
    // the plain sample text "a name" is emptied, and the price set by code stays.
    EXPECT_EQ(texts, (std::vector<std::string>{"@here", "Hello", "", "50"}));
}

TEST_F(UIViewTest, ParticlesEndWithTheirTimeTheirGroupOrTheirView) {
    Ref<ShopView> view = UIManager::CreateActionBarView<ShopView>();
    const AssetBundleLocator spark = AssetBundleLocator::Create("shop/prefab/spark.assetbundle");
    Ref<Node> place = Node::CreateRect("place", view->Root());
    int ended = 0;
    DisposableGroup group;
    // Lasts one second: it is still there after 0.9 and has ended after 1.1, when its callback has
    // run once.
    view->CreateStandaloneEffect(spark, "", place, 1, [&] { ++ended; });
    // Its duration of 0 sets no end that the 1.1 seconds would reach. It goes with the group that
    // it was given.
    view->CreateRemoteEffect(spark, "", place, 0, /*includeLoadDuration=*/true, nullptr, &group);
    Ref<UIEffectProperty> lasting = view->CreateStandaloneEffect(spark, "", place, Vector2{5, 7});
    EXPECT_EQ(place->ChildCount(), 3u);
    Run(0.9);
    EXPECT_EQ(ended, 0);
    Run(0.2);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(place->ChildCount(), 2u);
    group.Clear();
    view->ClearDisposable();
    // The effect made without a duration outlasts both the group and ClearDisposable. It ends when
    // the view closes.
    EXPECT_EQ(place->ChildCount(), 1u);
    EXPECT_EQ(lasting->Target()->AnchoredPosition(), (Vector2{5, 7}));
    view->Close();
    EXPECT_FALSE(lasting->Target());
}

TEST_F(UIViewTest, AHundredAlertsLeaveNothing) {
    auto cycle = [&] {
        auto alert = UIManager::CreateCustomAlert<Body>();
        Tap(alert->Root()->Find("BG"));
        EXPECT_FALSE(alert);
    };
    // One cycle runs before counting, so that objects made once and kept from the first use don't
    // look like leaks.
    cycle();
    auto before = LiveObjects::Count();
    for (int i = 0; i < 100; ++i) cycle();
    EXPECT_EQ(LiveObjects::Count(), before);
}

}  // namespace
