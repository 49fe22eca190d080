/*
 * Checks the helpers for nodes, triggers, rectangles, images and ground height on small trees
 * built in each test. Results are mostly compared as joined names or exact sizes, so the order of
 * a walk is tested along with its content. The expected numbers follow from the sizes set a few
 * lines before them.
 */
#include <gmock/gmock.h>

#include "engine/test/EngineTest.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/world/Collider.h"
#include "foundation/utils/extensions/EventTrigger.h"
#include "foundation/utils/extensions/GameObjectExtension.h"
#include "foundation/utils/extensions/GamePlayExtension.h"
#include "foundation/utils/extensions/TransfromExtension.h"
#include "tools/pack/PackedContent.h"
#include "ui/effects/ImageExtension.h"

namespace {

using namespace GameObjectExtension;

class ObjectExtensionsTest : public EngineTest {
protected:
    // Joins the names without a divider, so one string shows both which nodes came and in what
    // order.
    static std::string Names(const RefList<Node>& nodes) {
        std::string names;
        for (const Ref<Node>& node : nodes) names += node->Name();
        return names;
    }
};

TEST_F(ObjectExtensionsTest, OwnDescendantsAreFoundBeforeStrangers) {
    Ref<Node> top = Node::Create("top"), view = Node::Create("view", top), other = Node::Create("Icon", top);
    Ref<Node> first = Node::Create("a", view), second = Node::Create("b", view);
    Ref<Node> icon = Node::Create("Icon", second), text = Node::Create("text", icon);
    EXPECT_EQ(FindChildByPath(view, "Icon"), icon);
    EXPECT_EQ(FindChildByPath(view, "Icon/text"), text);
    // Nothing lies below "a", so the search climbs. "view" has no direct child "Icon", though "b"
    // has one; the first hit is the one directly below "top".
    EXPECT_EQ(FindChildByPath(first, "Icon"), other);
    // Found from the parent "view", where "b/Icon" is a valid path.
    EXPECT_EQ(FindChildByPath(first, "b/Icon"), icon);
    EXPECT_EQ(FindChildByPath(view, "view"), view);
    EXPECT_FALSE(FindChildByPath(view, "none"));
    EXPECT_EQ(GetPath(text, view), "b/Icon/text");
    // The top node adds an empty path, so only "view" remains of the two.
    EXPECT_EQ(GetPath(view, top) + GetPath(top, top), "view");
}

TEST_F(ObjectExtensionsTest, ChildrenAreWalkedMadeTurnedRoundAndDestroyed) {
    Ref<Node> top = Node::Create("top");
    for (const char* name : {"A", "B", "C"}) Node::Create(std::string(name) + "1", Node::Create(name, top));
    EXPECT_EQ(Names(SearchChildren(top, [] { return true; })), "AA1BB1CC1");
    // Every visited child matches, but only B is entered: B1 is listed, while A1 and C1 are never
    // reached.
    EXPECT_EQ(Names(AdvancedSearchChildren(top,
                                           [](const Ref<Node>& child, bool& goContinue) {
                                               goContinue = child->Name() == "B";
                                               return true;
                                           })),
              "ABB1C");
    ReverseChildren(top);
    EXPECT_EQ(Names(top->Children()), "CBA");
    DestroyChildrenByName(top, "B");
    EXPECT_EQ(CreateChild(top)->Name() + CreateChildCarrier<Button>(top)->Name(), "Create_0002Carrier0003");
    // The first clone takes the next number after the carrier. The second is named with an empty
    // text and adds nothing to the result.
    EXPECT_EQ(Clone(top)->Name() + Clone(top, "")->Name(), "Clone_0004");
    DestroyChildrenGO(top);
    EXPECT_EQ(top->ChildCount(), 0u);
}

TEST_F(ObjectExtensionsTest, TriggersTakeOnlyWhatTheyWereToldTo) {
    Ref<Node> node = Node::Create("node");
    std::string said;
    AddTrigger(node, EventTriggerType::PointerClick, [&] { said += "first"; });
    // A second trigger of the same type doesn't take effect: one click says just "first".
    AddTrigger(node, EventTriggerType::PointerClick, [&] { said += "second"; });
    auto click = [&] { return EventSystem::Send<TakesClick>(node, [](TakesClick& t) { t.OnPointerClick(nullptr); }); };
    EXPECT_TRUE(click());
    // A trigger for clicks must not make the node take drags as well.
    EXPECT_FALSE(EventSystem::Takes<TakesDrag>(node));
    RemoveTrigger(node, EventTriggerType::PointerClick);
    EXPECT_FALSE(click());
    EXPECT_EQ(said, "first");
}

TEST_F(ObjectExtensionsTest, RectanglesAndImagesFitIntoTheirBoxes) {
    Ref<Node> parent = Node::CreateRect("parent", nullptr, {200, 100}),
              node = Node::CreateRect("node", parent, {50, 50});
    TransfromExtension::SetScaleByParent(node);
    // The parent has room for 4 times the width but only 2 times the height, so 2 is used for
    // both.
    EXPECT_EQ(node->LocalScale(), Vector3(2, 2, 0));
    TransfromExtension::SetScaleByHeight(node, 20);
    EXPECT_EQ(node->Size(), Vector2(20, 20));

    Ptr<Image> image = node->Add<Image>();
    image->SetSprite(Sprite::Create(Texture::Create(40, 20)));
    ImageExtension::ExpandSizeTo(image, parent, {10, 0});
    // The 10 comes off the parent's width of 200. The sprite's proportions of 2 to 1 aren't kept
    // here, but they are by ExpandHeight below.
    EXPECT_EQ(node->Size(), Vector2(190, 100));
    ImageExtension::ExpandHeight(image, 10);
    EXPECT_EQ(node->Size(), Vector2(20, 10));
}

TEST_F(ObjectExtensionsTest, GreyIsTakenBack) {
    PackedContent content(
        {{"ui/uicommon/res/UI_Gray.asset", Files::Read(SourcePath("content/ui/uicommon/res/UI_Gray.asset")).value()}});
    // Stops the test here when the material's asset couldn't be packed, as the checks below would
    // only fail for that reason.
    ASSERT_THAT(content.problems, testing::IsEmpty());
    Ref<Node> top = Node::CreateRect("top"), hidden = Node::CreateRect("hidden", top);
    Ptr<Image> image = top->Add<Image>(), inactive = hidden->Add<Image>();
    hidden->SetActive(false);
    ImageExtension::SetGrayForChildren(top, true);
    EXPECT_EQ(image->GetMaterial()->GetFloat("_IsGray"), 1);
    // The inactive child is passed over and gets no material of its own.
    EXPECT_FALSE(inactive->HasOwnMaterial());
    ImageExtension::SetGrayForUI(top, true);
    EXPECT_EQ(image->GetMaterial(), ImageExtension::UIGrayMatV2());
    ImageExtension::SetGrayForUI(top, false);
    EXPECT_FALSE(image->HasOwnMaterial());
    // The limit lies between these two: a difference of 0.005 counts as a change, one of 0.003
    // doesn't.
    EXPECT_TRUE(ImageExtension::IsAlphaChanged(0.5f, 0.505f) && !ImageExtension::IsAlphaChanged(0.5f, 0.503f));
}

TEST_F(ObjectExtensionsTest, TheGroundIsWhatARayFromAboveMeets) {
    AddContentTypes();
    Ref<Node> ground = Node::Create("ground");
    ground->SetLayer(Layers::Index("ground"));
    ground->Add<BoxCollider>()->Size = {10, 25, 10};
    // The box is 25 high and centred on the node at 0, so its top is at 12.5.
    EXPECT_FLOAT_EQ(GamePlayExtension::GetHeight("ground", 1, 1), 12.5f);
    // The box reaches only to 5 on the x axis; at 50 the ray meets nothing and the height is 0.
    EXPECT_EQ(GamePlayExtension::GetTerrainPosition("ground", 50, 1), Vector3(50, 0, 1));
    EXPECT_EQ(GamePlayExtension::GetHeight("role", 1, 1), 0);
}

}  // namespace
