/*
 * Checks nodes, components and the stage together, through whole frames that the tests run with
 * Frame(). Noisy appends a word to the shared string `calls` in each of its hooks, so a test can
 * compare the order of hooks as plain text. The string is emptied before each test, and
 * std::exchange empties it between the steps of one. Other tests define small components of their
 * own whose hooks destroy, move or throw in the middle of a frame.
 */
#include "engine/test/EngineTest.h"
#include "engine/time/Timer.h"

namespace {

std::string calls;

// Has a plain value, a list, references to a node and to a component, and an action, because
// cloning treats these differently.
struct Label : Component {
    std::string text;
    std::vector<int32_t> sizes;
    Ref<Node> friendNode;
    Ref<Label> friendLabel;
    SafeAction<> onClick;
    void ListFields(Fields& f) override {
        f("text", text)("sizes", sizes)("friendNode", friendNode)("friendLabel", friendLabel)("onClick", onClick);
    }
};

struct Noisy : Component {
    void OnWake() override { calls += "wake "; }
    void OnEnable() override { calls += "enable "; }
    void OnStart() override { calls += "start "; }
    void OnUpdate() override { calls += "update "; }
    void OnLateUpdate() override { calls += "late "; }
    void OnFixedUpdate() override { calls += "fixed "; }
    void OnDisable() override { calls += "disable "; }
    // Reads the parent as well, so the test also shows that a node still has its parent while
    // OnDestroy runs.
    void OnDestroy() override { calls += "destroy(" + Name() + " of " + GetNode()->Parent()->Name() + ") "; }
};

class ObjectTest : public EngineTest {
    void SetUp() override {
        EngineTest::SetUp();
        calls.clear();
    }
};

TEST_F(ObjectTest, HooksComeInOrderAndOnlyWhileActive) {
    Ref<Node> parent = Node::Create("parent"), node = Node::Create("node", parent);
    // Switched off before the component is added, so that not even OnWake may run yet.
    node->SetActive(false);
    node->Add<Noisy>();
    EXPECT_EQ(calls, "");
    node->SetActive(true);
    EXPECT_EQ(std::exchange(calls, ""), "wake enable ");
    Frame();
    EXPECT_EQ(std::exchange(calls, ""), "start update late ");
    // Posted before the timer on purpose: "end" must still come last, after the late updates.
    Timer::PostToEndOfFrame([] { calls += "end "; });
    Timer::Post([] { calls += "timer "; });
    Frame();
    EXPECT_EQ(std::exchange(calls, ""), "fixed update timer late end ");
    parent->SetActive(false);
    Frame();
    EXPECT_EQ(std::exchange(calls, ""), "disable ");
    parent->SetActive(true);
    Destroy(node);
    Frame();
    // No second "wake", as that comes once. No "update" either, as the node is destroyed before
    // the frame gets to it.
    EXPECT_EQ(calls, "enable disable destroy(node of parent) ");
}

TEST_F(ObjectTest, WhatIsDestroyedIsGoneAtOnceAndAnswersNeutrally) {
    struct Closing : Component {
        // Destroys the node from inside the walk over the updates, while its own hook is still
        // running.
        void OnUpdate() override { Destroy(GetNode()); }
    };
    Ref<Node> parent = Node::Create("parent"), node = Node::Create("node", parent);
    Ref<Label> label = node->Add<Label>();
    label->friendLabel = label;  // a circle
    node->Add<Closing>();
    Frame();
    EXPECT_FALSE(node);
    EXPECT_FALSE(label);
    // The two questions differ: as a condition, a reference to something destroyed is false, yet
    // it isn't equal to nullptr.
    EXPECT_TRUE(label != nullptr);
    EXPECT_EQ(parent->ChildCount(), 0u);
    EXPECT_TRUE(parent->Find("node") == nullptr);
    EXPECT_EQ(label->GetNode()->Name(), "node");
    // Nothing to compare here: the test passes if calls on destroyed objects simply return.
    label->SetActive(true);
    Destroy(node);
}

TEST_F(ObjectTest, WhatAHookTakesOutOfADestroyedTreeStaysActive) {
    struct Saving : Component {
        Ref<Node> saved, place;
        // Runs in the middle of Destroy(parent) and moves the sibling away. "first" is created
        // before "second", so its hook comes while the sibling is still there to be saved.
        void OnDisable() override { saved->SetParent(place); }
    };
    Ref<Node> parent = Node::Create("parent"), place = Node::Create("place");
    Ref<Saving> saving = Node::Create("first", parent)->Add<Saving>();
    saving->place = place;
    Ref<Node> saved = saving->saved = Node::Create("second", parent);
    Destroy(parent);
    EXPECT_EQ(saved->Parent(), place);
    EXPECT_TRUE(saved->IsActiveInTree());
}

TEST_F(ObjectTest, CloneCopiesFieldsAndTurnsInnerReferences) {
    Ref<Node> original = Node::Create("cell"), inner = Node::Create("inner", original),
              outside = Node::Create("outside");
    Ref<Label> label = original->Add<Label>(), innerLabel = inner->Add<Label>();
    label->text = "changed at run time";
    label->sizes = {1, 2, 3};
    label->friendNode = inner;
    label->friendLabel = innerLabel;
    // Points out of the cloned tree, so the copy must keep the same target. The references to
    // `inner` and its label must turn to their copies instead.
    innerLabel->friendNode = outside;
    Ref<Label> last = Node::Create("last", original)->Add<Label>();
    last->friendLabel = innerLabel;  // in a branch before its own
    label->onClick.AddListener([] {});
    original->SetLocalPosition({1, 2, 3});

    Ref<Node> copy = original->Clone();
    Ptr<Label> copied = copy->Get<Label>();
    EXPECT_EQ(copy->Name(), "cell(Clone)");
    EXPECT_EQ(copy->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(copied->text, "changed at run time");
    EXPECT_EQ(copied->sizes, label->sizes);
    EXPECT_EQ(copied->friendNode, copy->Find("inner").Raw());
    EXPECT_EQ(copied->friendLabel, copy->Find("inner")->Get<Label>().Raw());
    EXPECT_EQ(copied->friendLabel->friendNode, outside);
    EXPECT_EQ(copy->Find("last")->Get<Label>()->friendLabel, copied->friendLabel);
    EXPECT_FALSE(copied->onClick.HasListeners());
}

TEST_F(ObjectTest, PlacesFollowTheirParents) {
    Ref<Node> parent = Node::Create("parent"), child = Node::Create("child", parent);
    parent->SetLocalPosition({10, 0, 0});
    parent->SetLocalRotation(Quaternion::Euler(0, 90, 0));
    parent->SetLocalScale({2, 2, 2});
    child->SetLocalPosition({0, 0, 1});
    // The child's (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees about y to (2, 0, 0) and
    // moved by 10 to (12, 0, 0).
    EXPECT_TRUE(Distance(child->Position(), Vector3(12, 0, 0)) < 1e-4f);
    child->SetPosition({10, 5, 0});
    // The way back: (10, 5, 0) less the parent's place is (0, 5, 0). The turn about y leaves that
    // alone, and the scale halves it to 2.5.
    EXPECT_TRUE(Distance(child->LocalPosition(), Vector3(0, 2.5f, 0)) < 1e-4f);
    child->SetParent(nullptr, true);
    EXPECT_TRUE(Distance(child->Position(), Vector3(10, 5, 0)) < 1e-4f);
}

TEST_F(ObjectTest, RectanglesFollowAnchorsAndTellTheirSize) {
    struct Sized : Component {
        int told = 0;
        void OnRectChanged() override { ++told; }
    };
    Ref<Node> parent = Node::CreateRect("parent", nullptr, {200, 100}), child = Node::CreateRect("child", parent);
    Ref<Sized> sized = child->Add<Sized>();
    child->SetAnchors({0, 0}, {1, 1});
    child->SetOffsets({10, 10}, {-10, -20});
    // The offsets make a delta of (-20, -30), taken from 200 by 100. With the pivot in the middle,
    // the position is 10 - 20 / 2 = 0 and 10 - 30 / 2 = -5.
    EXPECT_EQ(child->Size(), (Vector2{180, 70}));
    EXPECT_EQ(child->LocalPosition(), Vector3(0, -5, 0));
    // The calls from setting it up don't count, only those that the parent's new width causes.
    sized->told = 0;
    parent->SetWidth(300);
    EXPECT_EQ(child->Size(), (Vector2{280, 70}));
    EXPECT_EQ(sized->told, 1);
    child->SetWidth(50);
    EXPECT_EQ(child->Size(), (Vector2{50, 70}));
    EXPECT_EQ(child->AnchorMax(), (Vector2{1, 1}));
}

TEST_F(ObjectTest, SearchesSeeTheTreeInOrder) {
    Ref<Node> root = Node::Create("root");
    for (auto name : {"a", "b", "b"}) Node::Create("x", Node::Create(name, root));
    // Two children are named "b". The first in order wins, which is child 1.
    EXPECT_EQ(root->Find("b/x")->Parent(), root->Child(1));
    EXPECT_EQ(root->FindAll("b").size(), 2u);
    EXPECT_EQ(root->FindDeep("x")->Parent()->Name(), "a");
    EXPECT_TRUE(root->Find("c/x") == nullptr);
    // The first name of the path needn't be a top-level node: "b" is found below "root".
    EXPECT_TRUE(Stage::Find("b/x") != nullptr);
    root->SetActive(false);
    EXPECT_TRUE(Stage::Find("root") == nullptr);
    // Turns a, b, b into b, a, b. The root is inactive by now, which hides it from Stage::Find but
    // not from searches that start at a node.
    root->Child(2)->SetSiblingIndex(0);
    EXPECT_EQ(root->Child(1)->Name(), "a");
    EXPECT_EQ(root->Child(0)->Find("x")->Path(root), "b/x");
}

TEST_F(ObjectTest, FaultsEndTheirCallOnly) {
    struct Faulty : Component {
        void OnUpdate() override { throw std::runtime_error("x"); }
    };
    // Enabled before Noisy, so its error comes first in the walk over the updates, and Noisy's
    // "update" shows that the walk went on.
    Node::Create("a")->Add<Faulty>();
    Node::Create("b", Node::Create("c"))->Add<Noisy>();
    Frame();
    EXPECT_EQ(calls, "wake enable start update late ");
}

}  // namespace
