/*
 * Tests the smaller controls on a simulated screen: delayed jobs, registries, layouts, a dropdown,
 * number and text fields, and pointer listeners. Most tests build their nodes below a shared
 * board, let frames pass so that layouts and events take effect, and then compare what the
 * callbacks noted. Input comes as simulated taps, fingers and keys, or as a direct call of a
 * control's event. Where order matters, the callbacks append to a list or string, which is emptied
 * between the steps or grows to the end.
 */
#include "engine/ui/Canvas.h"
#include "ui/controls/ChildLayouts.h"
#include "ui/controls/ControlItems.h"
#include "ui/controls/ControlTest.h"
#include "ui/controls/CustomControls.h"
#include "ui/controls/DelayLoadJobManager.h"
#include "ui/controls/UIMainItems.h"
#include "ui/controls/input/Dropdown.h"
#include "ui/controls/input/InputBarWithButton.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/controls/input/UIInputField.h"

namespace {

class ControlPartsTest : public ControlTest {
protected:
    // The parent holds the new node, so the returned pointer stays usable after the local
    // reference is gone.
    Ptr<Node> AddChild(Ptr<Node> parent, Vector2 size = {100, 100}) {
        Ref<Node> child = UIControlUtilitys::CreateUIObject("child", parent);
        child->SetSize(size);
        return child;
    }
    // The positions in the order of the children, so that one comparison covers a whole layout.
    static std::vector<Vector2> Places(Ptr<Node> parent) {
        std::vector<Vector2> places;
        for (const Ref<Node>& child : parent->Children()) places.push_back(child->AnchoredPosition());
        return places;
    }
    using Vectors = std::vector<Vector2>;
};

TEST_F(ControlPartsTest, JobsRunOneAfterAnother) {
    DelayLoadJobManager& jobs = DelayLoadJobManager::Instance();
    std::vector<int64_t> ran;
    auto note = [&](int64_t delay) { ran.push_back(delay); };
    // The delays add up instead of running side by side: the job of 100 waits until the one of 500
    // is through.
    Disposable first = jobs.PushBackDelayJob(note, 500, 1), second = jobs.PushBackDelayJob(note, 100, 2);
    EXPECT_TRUE(jobs.PushBackDelayJob(note, 1, 2).IsDisposed()) << "the index waits already";
    Disposable bad = jobs.PushBackDelayJob([](int64_t) { throw std::runtime_error("bad"); }, 50, 3);
    Disposable last = jobs.PushBackDelayJob(note, 200, 4), dropped = jobs.PushBackDelayJob(note, 10, 5);
    // Given up before its turn, so it must neither run nor delay the others.
    dropped.Dispose();
    // Long enough for a delay of 100 or 200, yet nothing may run, because the first job needs 500.
    Run(0.45);
    EXPECT_TRUE(ran.empty());
    Run(0.1);
    EXPECT_EQ(ran, std::vector<int64_t>{500});
    Run(0.5);
    // 1.05 seconds have passed and the queue needs 500 + 100 + 50 + 200 = 850 ms. The job that
    // threw is missing from the list but didn't stop the one behind it.
    EXPECT_EQ(ran, (std::vector<int64_t>{500, 100, 200}));

    bool isRefused = false;
    auto again = [&](int64_t) { isRefused = jobs.PushBackDelayJob(note, 1, 1).IsDisposed(); };
    Disposable own = jobs.PushBackDelayJob(again, 10, 1);
    Run(0.1);
    EXPECT_TRUE(isRefused) << "a job's index is taken while it runs";

    // Index 1 is free again once its job has ended. The purge then drops the new job, so the count
    // stays at 3.
    Disposable purged = jobs.PushBackDelayJob(note, 10, 1);
    DelayLoadJobManager::Purge();
    Run(0.1);
    EXPECT_EQ(ran.size(), 3u);
}

TEST_F(ControlPartsTest, AControlOfTheSameNameTakesThePlace) {
    Ref<CustomControlManager> registry = Make<CustomControlManager>();
    Ref<Template> bar = Make<Template>(), badge = Make<Template>(), newBar = Make<Template>();
    bar->SetName("bar");
    badge->SetName("badge");
    newBar->SetName("bar");
    for (const Ref<Template>& control : {bar, badge, newBar}) registry->AddControl(control);
    EXPECT_EQ(registry->ControlNames(), (std::vector<std::string>{"bar", "badge"}));
    // The later template replaces the earlier one under its name, while the order of the names
    // stays as it was.
    EXPECT_EQ(registry->GetControlPrefabByName("bar"), newBar);
    EXPECT_EQ(registry->GetIndexByControlName(""), -1);
}

TEST_F(ControlPartsTest, AMainScreenItemIsMadeOnce) {
    struct Bag : UIItem {
        // Makes its own root, so the test needs no template for it.
        Bag() { SetRoot(Node::CreateRect("bag")); }
    };
    struct View : UIContainer {};
    UIMainItemCreater creater;
    creater.RegisterItemType<Bag>(EnumUIMainFragment::Bag);
    // Nothing is registered for this fragment, so there is no item.
    EXPECT_FALSE(creater.Create(EnumUIMainFragment::Hero));
    EXPECT_EQ(static_cast<int>(EnumUIMainFragment::Mission), 47);  // HomeClickHandling shares the 0 of None
    Ref<View> view = Make<View>();
    view->SetRoot(mBoard);
    view->Initialize();
    UIMainItemModel model{EnumUIMainFragment::Bag, view.Raw()};
    model.Item = creater.Create(EnumUIMainFragment::Bag);
    model.Create();
    // Create without a parent leaves the model as it is, and a second call succeeds once the
    // parent is set.
    EXPECT_FALSE(model.HasCreate) << "it has no place yet";
    model.Parent = AddChild(mBoard);
    model.Create();
    EXPECT_TRUE(model.HasCreate && model.Item->IsVisible());
    view->Destroy();
}

TEST_F(ControlPartsTest, Layouts) {
    Ptr<FillingGrid> cards = Add<FillingGrid>({}, {500, 500});
    cards->CellSize = {200, 100};
    cards->Spacing = {20, 20};
    for (int i = 0; i < 3; ++i) AddChild(cards->GetNode());
    Frame();
    // The cells are 240 wide, so the second centre is at 120 + 240 + 20 = 380. The third child
    // starts a new row, 100 + 20 lower.
    EXPECT_EQ(Places(cards->GetNode()), (Vectors{{120, -50}, {380, -50}, {120, -170}}));
    EXPECT_EQ(cards->GetNode()->Child(0)->Size(), (Vector2{240, 100}));

    Ptr<SimpleLayout> grid = Add<SimpleLayout>({}, {500, 500});
    for (int i = 0; i < 5; ++i) AddChild(grid->GetNode());
    Frame();
    // Without a fixed column count all five stand in one row, a cell of 100 apart.
    EXPECT_EQ(Places(grid->GetNode()), (Vectors{{50, -50}, {150, -50}, {250, -50}, {350, -50}, {450, -50}}));
    grid->fixedColumn = 2;
    grid->Ranked = SimpleLayout::Axis::Righ_Top;
    grid->RecalculateLayout();
    // The rows now grow upwards, so y is positive, and the fifth child is alone in the third row.
    EXPECT_EQ(Places(grid->GetNode()), (Vectors{{50, 50}, {150, 50}, {50, 150}, {150, 150}, {50, 250}}));
    grid->fixedColumn = 0;
    grid->CenterPoint = SimpleLayout::AnchorCenter::Cross;
    UIControlUtilitys::RetainOfChildrens(grid->GetNode(), 2);
    grid->RecalculateLayout();
    // Two cells make a block of 200 by 100, whose centre lies on the origin.
    EXPECT_EQ(Places(grid->GetNode()), (Vectors{{-50, 0}, {50, 0}}));

    Ptr<QuarterCircleLayout> arc = Add<QuarterCircleLayout>();
    for (int i = 0; i < 3; ++i) AddChild(arc->GetNode());
    arc->UpdateLayout();
    Vector2 second = arc->GetNode()->Child(1)->AnchoredPosition();
    // One child takes 2 * atan(25 * 1.05 / 110) = 26.84 degrees. Clockwise from 30 that leaves
    // 3.16 for the second.
    EXPECT_NEAR(std::atan2(second.y, second.x) * 180 / 3.14159265, 3.16, 0.01);
    EXPECT_EQ(arc->GetNode()->Child(1)->LocalScale(), Vector3::One);
    for (int i = 0; i < 2; ++i) AddChild(arc->GetNode());
    arc->UpdateLayout();
    // The arc of 120 degrees has room for 4 steps of 26.84. Five children get 24 degrees each, and
    // the scale is 110 * tan(12°) / 1.05 / 25 = 0.891.
    EXPECT_NEAR(arc->GetNode()->Child(4)->LocalScale().x, 0.891, 0.001);

    Ptr<Node> frame = AddChild(mBoard, {600, 10});
    Ptr<HorizontalAverageLayout> row = AddChild(frame, {600, 30})->Add<HorizontalAverageLayout>();
    row->DefaultHeight = 30;
    row->SetPreWidth(200, 1);
    // One leading cell takes 200, and the other four share 400, so they get 100 each.
    row->SetWidthUnit(5);
    for (float height : {20, 48, 30, 30, 30}) row->AddChild(AddChild(mBoard, {0, height}));
    for (size_t i = 0; i < 5; ++i) {
        EXPECT_EQ(row->GetNode()->Child(i)->LocalPosition().x, i ? 100.0f + 100 * i : 0) << i;
        EXPECT_EQ(row->GetNode()->Child(i)->Size().x, i ? 100 : 200) << i;
    }
    Frame();
    // The highest cell has 48, and the gap adds 5. It is the frame around the row that grows.
    EXPECT_EQ(frame->Size().y, 53);
}

TEST_F(ControlPartsTest, ADropdownOpensItsList) {
    Ref<DropdownBox> box = UIItem::Create<DropdownBox>(mBoard);
    ASSERT_TRUE(box);
    box->InitOptions({"All troops", "Infantry", "Vehicles", "Planes"});
    std::vector<int32_t> told;
    const Callback<int32_t> listener = [&](int32_t index) { told.push_back(index); };
    box->SetValueChangedListener(listener);
    // The same callback is added twice on purpose: the check below expects a choice to be told
    // once.
    box->SetValueChangedListener(listener);
    box->Root()->SetLocalScale({0.8f, 0.8f, 1});  // as pages are on a tablet
    Tap(box->Root());
    Picture("dropdown");
    // The open list hangs below the root of the canvas, outside the box, so it has to take over
    // the box's scale.
    Ref<Node> list = Canvas::Of(mBoard)->Root()->GetNode()->Find("Dropdown List");
    ASSERT_TRUE(list);
    EXPECT_FLOAT_EQ(list->Find("Frame")->Scale().x, box->Root()->Scale().x) << "words fit as in the field";
    // Items count from 0, so this is the third option.
    Tap(list->Find("Frame/Viewport/Content/Item2"));
    EXPECT_EQ(told, std::vector<int32_t>{2});
    EXPECT_EQ(box->DropdownStyledText()->GetText(), "Vehicles");
    // The reference turns false because the node is gone, not merely hidden.
    EXPECT_FALSE(list) << "closed";

    Tap(box->Root());
    Input::FingerDown({5, 5});
    Input::FingerUp({5, 5});
    Frames(2);
    EXPECT_FALSE(box->Root()->Get<Dropdown>()->IsOpen()) << "a click beside it";
    // Index 2 is chosen already and 4 is past the end of four options, so neither call tells the
    // listener. After one more option, 4 is valid.
    box->SelectOption(2);
    box->SelectOption(4);
    EXPECT_EQ(told.size(), 1u);
    box->AddOption("Ships");
    box->SelectOption(4);
    EXPECT_EQ(told.back(), 4);
    box->Destroy();
}

TEST_F(ControlPartsTest, ANumberIsTypedOrStepped) {
    Ref<InputBarWithButton> bar = UIItem::Create<InputBarWithButton>(mBoard);
    Ptr<InputField> field = bar->Root()->Find("Bar/InputField")->Get<InputField>();
    std::vector<int32_t> told;
    bar->SetValueChangedLisenter([&](int32_t value) { told.push_back(value); });
    // Ends an edit directly with the given text and returns what the field made of it.
    auto type = [&](const char* text) {
        field->onEndEdit.Invoke(text);
        return field->GetText();
    };
    Frame();
    Tap(bar->Root()->Find("Bar/Button_R"));
    // The exchange empties the list, so that each later check sees just the new values.
    EXPECT_EQ(std::exchange(told, {}), std::vector<int32_t>{1});
    EXPECT_EQ(type("25"), "10") << "the range ends there";
    EXPECT_EQ(type("007"), "7");
    // Text that is no number counts as 0 and doesn't bring back the 7.
    EXPECT_EQ(type("abc"), "0");
    EXPECT_EQ(type("3"), "3");
    EXPECT_EQ(type(""), "0");
    EXPECT_EQ(std::exchange(told, {}), (std::vector<int32_t>{10, 7, 0, 3, 0}));

    bar->SetValueFrozenCallback(5);
    // Setting the value this way doesn't tell the listener, unlike a step or an edit.
    EXPECT_TRUE(told.empty());
    bar->SetValueRange(0, 2);
    // A narrower range leaves the value alone. The next step applies it: 5 - 1 = 4 is cut to 2.
    EXPECT_EQ(bar->Value(), 5);
    Tap(bar->Root()->Find("Bar/Button_L"));
    EXPECT_EQ(bar->Value(), 2);
    bar->SetValueFrozen(true);
    Tap(bar->Root()->Find("Bar/Button_L"));
    EXPECT_EQ(told, (std::vector<int32_t>{2, 2})) << "told, but refused";
    Picture("input-bar");

    bar->SetValueFrozen(false);
    // The wide range makes sure that a repeated step would show, as the limit can't stop it.
    bar->SetValueRange(0, 80);
    Input::FingerDown(ScreenPoint(bar->Root()->Find("Bar/Button_R")));
    Run(3.5);
    Input::FingerUp(ScreenPoint(bar->Root()->Find("Bar/Button_R")));
    Frame();
    EXPECT_EQ(bar->Value(), 3) << "one press is one step, however long it is";
    bar->Destroy();
}

TEST_F(ControlPartsTest, AFieldTellsOfThePhonesKeyboard) {
    using Status = UIInputField::KeyboardStatus;
    Ref<TouchKeyboard> keyboard;
    // Stands in for the phone's keyboard. The test keeps the object and changes it as a user
    // would.
    TouchKeyboard::SetMaker([&](const KeyboardRequest& request) {
        keyboard = Make<TouchKeyboard>();
        keyboard->Text = request.text;
        return keyboard;
    });
    Ptr<UIInputField> field = Add<UIInputField>({}, {300, 72});
    field->SetTextComponent(UIControlUtilitys::CreateStyledTextFor(field->GetNode(), "Text", true));
    std::vector<std::pair<Status, std::string>> told;
    field->OnKeyboardStatusChanged = [&](Status status, const std::string& text) { told.push_back({status, text}); };
    field->ActivateInputField();
    Frames(3);
    keyboard->Text = "hello";
    Frame();
    keyboard->IsDone = true;
    Frames(3);
    // The typed text is told with Done; the change in between brings no message of its own.
    EXPECT_EQ(told, (decltype(told){{Status::Visible, ""}, {Status::Done, "hello"}}));
    field->ActivateInputField();
    Frames(2);
    field->DeactivateInputField();
    Frames(2);
    // Two more messages for the second round. Leaving the field without Done ends it with
    // LostFocus.
    EXPECT_EQ(told.size(), 4u);
    EXPECT_EQ(told.back().first, Status::LostFocus);
    keyboard = nullptr;
}

TEST_F(ControlPartsTest, TheBackKeyDoesNotBringBackWhatWasSent) {
    Ptr<UIInputField> field = Add<UIInputField>({}, {300, 72});
    field->SetTextComponent(UIControlUtilitys::CreateStyledTextFor(field->GetNode(), "Text", true));
    // Clears the field whenever the status changes, as a chat does after sending.
    field->OnKeyboardStatusChanged = [&](UIInputField::KeyboardStatus, const std::string&) { field->SetText(""); };
    field->SetText("sent");
    field->ActivateInputField();
    Frames(3);
    Input::Press({Key::Return, "\n"});
    Frame();
    // Sending doesn't take the focus away, so typing can go on in the emptied field.
    EXPECT_TRUE(field->isFocused());
    Input::Type("next");
    Frame();
    EXPECT_EQ(field->GetText(), "next");
    Input::Press({Key::Back});
    Frame();
    EXPECT_FALSE(field->isFocused());
    // Neither the sent text nor the abandoned one may remain.
    EXPECT_EQ(field->GetText(), "");
}

TEST_F(ControlPartsTest, ADiscountShowsTheOldPrice) {
    Ref<DiscountNumberBtn> button = UIItem::Create<DiscountNumberBtn>(mBoard);
    int first = 0, second = 0;
    button->SetDiscount("$4.99");
    button->SetOriginal("$9.99");
    button->SetClick([&] { ++first; });
    button->SetClick([&] { ++second; });
    Frame();
    Tap(button->Root());
    // The second SetClick replaced the first callback, so a tap runs just one of them.
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, 1);
    Frame();
    Picture("discount");
    button->SetOriginal("");
    // Without an old price its whole part is off.
    EXPECT_FALSE(button->Root()->Find("mBtn/Widget/mNodeOriginal")->IsActive());
    button->SetEnable(false);
    Tap(button->Root());
    // The count stays at 1, since a disabled button ignores the tap.
    EXPECT_EQ(second, 1);
    button->Destroy();
}

TEST_F(ControlPartsTest, AListenerOverAButtonMayPassOn) {
    // All three lie on the same spot, and the later ones cover the earlier ones.
    Ptr<Node> below = AddChild(mBoard), above = AddChild(mBoard), top = AddChild(mBoard);
    int clicks = 0, heard = 0;
    below->Add<Image>();
    below->Add<Button>()->Clicked.AddListener([&] { ++clicks; });
    for (Ptr<Node> node : {above, top}) {
        UGUIEvents::CheckEventRaycastGraphic(node);
        Ptr<UIEventPointer> pointer = node->Add<UIEventPointer>();
        pointer->onClick = [&](PointerEvent*) { ++heard; };
        pointer->CanPassEvent = true;
    }
    Frame();
    Tap(top);
    // The tap passes through both listeners, each hearing it once, and arrives at the button.
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(clicks, 1);
    top->Get<UIEventPointer>()->CanPassEvent = false;
    Tap(top);
    // The top one still hears the tap itself but keeps it, so the count rises by one and the
    // button gets nothing.
    EXPECT_EQ(heard, 3);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlPartsTest, AListIsLetGoWhenTheRowUnderTheFingerGoes) {
    Ptr<ScrollArea> list = AddChild(mBoard)->Add<ScrollArea>();
    list->SetContent(AddChild(list->GetNode()));
    Ptr<Node> row = AddChild(list->Content());
    Ptr<UGUIEventDrag> drag = UGUIEvents::GetDrag(row, /*checkScrollRect=*/true);
    Frame();
    PointerEvent event;
    // The drag starts at the row and is handed on to the list around it. No end is ever sent, so
    // the list has to notice that the row went away.
    drag->OnDragBegin(&event);
    row->SetActive(false);
    // Off and on within one frame doesn't count as leaving; the next part keeps the row hidden for
    // two frames.
    row->SetActive(true);
    Frames(2);
    EXPECT_TRUE(list->IsDragging()) << "the row only got another place";
    row->SetActive(false);
    Frames(2);
    EXPECT_FALSE(list->IsDragging());
}

TEST_F(ControlPartsTest, APressThatIsHeld) {
    Ptr<Node> node = AddChild(mBoard);
    std::string heard;
    Ptr<UGUIEventLongPress> press = UGUIEvents::GetLongPress(node);
    press->onPress = [&](PointerEvent*, bool begins) { heard += begins ? "held " : "released "; };
    press->onPressCancel = [&] { heard += "tap "; };
    // The board is the node's parent. Its click must stay silent in all of the cases below.
    UGUIEvents::GetPointer(mBoard)->onClick = [&] { heard += "around "; };
    Frame();
    auto hold = [&](double seconds) {
        Input::FingerDown(ScreenPoint(node));
        Run(seconds);
        Input::FingerUp(ScreenPoint(node));
        // Gives the release time to arrive before the notes are taken.
        Frames(2);
        return std::exchange(heard, "");
    };
    EXPECT_EQ(hold(1), "held released ");
    // The time that makes a press a held one lies between 0.3 and 1 second. A shorter one reports
    // the cancel callback, which serves as the tap here.
    EXPECT_EQ(hold(0.3), "tap ");
    Input::FingerDown(ScreenPoint(node));
    Frame();
    Input::FingerMove(ScreenPoint(node) + Vector2{0, 200});
    Input::FingerUp(ScreenPoint(node) + Vector2{0, 200});
    Frames(2);
    EXPECT_EQ(std::exchange(heard, ""), "") << "a swipe is no tap, also outside of a list";
    Input::FingerDown(ScreenPoint(node));
    Frame();
    Input::CancelFingers();
    // Waits longer than a held press needs, to show that the cancelled finger doesn't start one
    // late.
    Run(1);
    EXPECT_EQ(heard, "") << "the window lost its focus";

    Ptr<Node> other = AddChild(mBoard);
    other->SetAnchoredPosition({0, 300});
    // Notes the beginning and adds nothing on release, so that the order of the two nodes stays
    // readable.
    UGUIEvents::GetLongPress(other)->onPress = [&](PointerEvent*, bool begins) { heard += begins ? "other " : ""; };
    Frame();
    Input::FingerDown(ScreenPoint(node));
    Frame();
    // The second finger comes while the first press is still waiting, so the other node must not
    // start one.
    Input::FingerDown(ScreenPoint(other), 1);
    Run(1);
    EXPECT_EQ(std::exchange(heard, ""), "held ") << "there is one at a time";
    // The notes aren't emptied after this, so the last check also proves that cancelling a held
    // press reports no release.
    Input::CancelFingers();
    Frames(2);
    Input::FingerDown(ScreenPoint(node));
    Frame();
    node->SetActive(false);
    Input::FingerDown(ScreenPoint(other), 1);
    Run(1);
    // Also shows that the hidden node itself reported neither a held press nor a tap.
    EXPECT_EQ(heard, "other ") << "one that was hidden under its finger holds nobody up";
}

}  // namespace
