#include "ui/alerts/TipDialogs.h"
#include "ui/core/GalleryTest.h"
#include "ui/style/StyledText.h"
#include "ui/windows/AlertTemplates.h"
#include "ui/windows/UITips.h"
#include "ui/windows/UITitleAlertView.h"

namespace {

class WindowsTest : public GalleryTest {
protected:
    static Ptr<Node> Layer(ViewLayer layer) { return Manager().GetRectTransformOfLayer(layer); }
    static std::string TextAt(Ptr<Node> root, const char* path) { return root->Find(path)->Get<Text>()->GetText(); }
};

// ---- titled explanations ----

TEST_F(WindowsTest, ATitleAlertShowsATextOrAnItem) {
    auto alert = Manager().CreateCustomAlert<UITitleAlertView>();
    Ptr<Node> root = alert->Content->Root();
    alert->Content->ShowDescString(
        "Critical hits", "The chance that a shot does double damage. Armour lowers it by a third of its own.");
    Frames(3);
    Picture("title_text");

    Ref<CommonObjectTipView> hosted = alert->Content->ShowContent<CommonObjectTipView>("A pilot");
    hosted->Root()->Get<LayoutElement>()->SetPreferredSize(1, 240);
    EXPECT_EQ(TextAt(root, "NodeTrans/NodeTitle/LblTitle"), "A pilot");
    EXPECT_FALSE(root->Find("NodeTrans/NodeCenter/LblStringValue")->IsActive());
    Frames(3);
    Picture("title_item");
    EXPECT_EQ(hosted->GetSize(), (Vector2{492, 240}));
    EXPECT_TRUE(Manager().OnKeyBack());
    EXPECT_FALSE(hosted);
}

TEST_F(WindowsTest, FramesAreDrawn) {
    auto first = Manager().CreateCustomAlert<AlertViewContentTemplate1>();
    first->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame1");
    auto third = Manager().CreateCustomAlert<AlertViewContentTemplate3>();
    third->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame3");
    Manager().CreateCustomAlert<AlertViewContentTemplate2>()->Content->mTxtTitleStyledText->SetText("A title");
    Show("frame2");
    Manager().CreateCustomAlert<AlertViewContentTemplate4>()->Content->mTxtContentStyledText->SetText("A text");
    Show("frame4");
}

// ---- tips ----

class TipsTest : public WindowsTest {
protected:
    static std::vector<Ref<Node>> Shown() {
        std::vector<Ref<Node>> shown;
        for (const Ref<Node>& child : Layer(ViewLayer::Tips)->Children())
            if (child->Name() == "uitips" && child->IsActive()) shown.push_back(child);
        return shown;
    }
    static size_t Idle() {
        Ptr<Node> container = Layer(ViewLayer::Tips)->Find("TipsContainer");
        return container ? container->ChildCount() : 0;
    }
};

TEST_F(TipsTest, ATipRisesFadesAndIsUsedAgain) {
    UITips::PopupTip("+500", 28, 1);
    ASSERT_EQ(Shown().size(), 1u);
    Ref<Node> tip = Shown()[0];
    EXPECT_EQ(tip->AnchoredPosition(), (Vector2{0, -300}));
    Run(0.5);
    Picture("floating_tip");
    Run(0.5);
    EXPECT_EQ(tip->AnchoredPosition(), (Vector2{0, -100}));
    Run(0.6);
    EXPECT_LT(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 0.2f);
    Run(0.2);
    EXPECT_EQ(Shown().size(), 0u);
    UITips::ShowTip("The gate is closed", 28, 2);
    ASSERT_EQ(Shown().size(), 1u);
    EXPECT_EQ(Shown()[0], tip);
    EXPECT_EQ(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 1);
    Run(2.1);
    EXPECT_EQ(Idle(), 1u);
}

TEST_F(TipsTest, TenTipsAreKept) {
    for (int i = 0; i < 12; ++i) UITips::PopupTip("+1", 28, 0.2f);
    EXPECT_EQ(Shown().size(), 12u);
    UITips::PopupTip("late", 28, {0, 0}, {0, 0}, 0, 1);
    Run(1);
    EXPECT_EQ(Idle(), 10u);
    UITips::ReleaseTipsPool();
    EXPECT_EQ(Idle(), 0u);
    Run(1);
    EXPECT_EQ(Idle(), 1u) << "one that was on the screen came back";
}

TEST_F(TipsTest, TheUniqueTipReplacesItsText) {
    UITips::PopupTipWithUnique("Level 2", 28, {0, 0}, {0, 100}, 1);
    Run(0.1);
    Ref<Node> tip = Shown()[0];
    EXPECT_GT(tip->AnchoredPosition().y, 0);
    UITips::PopupTipWithUnique("Level 3", 28, {0, 0}, {0, 100}, 1);
    ASSERT_EQ(Shown().size(), 1u);
    EXPECT_EQ(TextAt(tip, "Text"), "Level 3");
    EXPECT_EQ(tip->AnchoredPosition().y, 0);
    Run(1.6);
    EXPECT_EQ(tip->AnchoredPosition().y, 100);
    EXPECT_EQ(tip->Find("Text")->Get<Text>()->DrawnAlpha(), 0);
    Destroy(tip);
    UITips::PopupTipWithUnique("Level 4", 28, {0, 0}, {0, 100}, 0);
    EXPECT_EQ(TextAt(Shown()[0], "Text"), "Level 4");
    Run(0.1);
    EXPECT_EQ(Shown()[0]->AnchoredPosition().y, 100) << "without a time it stands at its end";
}

TEST_F(TipsTest, AHudTipGrowsSinksAndEndsWithItsNode) {
    Ref<Node> hud = Node::CreateRect("hud", Layer(ViewLayer::Hud));
    UITips::PopupTipForHUD(hud, "-120", 28, {1, 0.4f, 0.3f, 1}, {0, 0}, {0, 60});
    Ref<Node> tip = hud->Child(0);
    EXPECT_EQ(tip->LocalScale().x, 0);
    Run(0.35);
    EXPECT_EQ(tip->LocalScale().x, 1);
    EXPECT_EQ(tip->AnchoredPosition().y, 60);
    Run(1);
    EXPECT_LT(tip->AnchoredPosition().y, 60);
    Run(0.6);
    EXPECT_EQ(Idle(), 1u);
    UITips::PopupTipForHUD(hud, "-120", 28, {1, 0.4f, 0.3f, 1}, {0, 0}, {0, 60});
    Destroy(hud);
    Run(2);
    EXPECT_EQ(Idle(), 0u);
    UITips::PopupTip("+500", 28, 1);
    EXPECT_EQ(Shown().size(), 1u);
}

}  // namespace
