/*
 * Opens the example windows, takes a picture of each and closes them by a tap, then checks that
 * folding out a list row pushes the next one down.
 */
#include "ui/examples/ExampleViews.h"

#include "ui/core/GalleryTest.h"
#include "ui/richtext/UIRichTextController.h"
#include "ui/style/StyledButton.h"
#include "ui/style/StyledText.h"

namespace {

class ExampleViewsTest : public GalleryTest {
protected:
    // The close path must match the one the window gives its base class. The Ref keeps the object
    // after closing, so its state can still be asked. A failed ASSERT leaves only this helper, and
    // the test goes on with the next window.
    template <class View>
    void ShowView(const char* name, const char* close) {
        Ref<View> view = UIManager::CreateView<View>(ViewLayer::Max);
        ASSERT_TRUE(view->IsInitialized()) << name;
        Frames(4);
        Picture(name);
        Tap(view->Root()->Find(close));
        EXPECT_FALSE(view->IsInitialized()) << name;
    }
};

TEST_F(ExampleViewsTest, EachPreviewOpensAndCloses) {
    ShowView<ButtonStylesExamplePreview>("example_buttons", "Button");
    ShowView<TextStylesExamplePreview>("example_texts", "Button");
    // Has to come before the rich text window, whose sample holds an inline picture.
    UIRichTextController::Instance()->RegisterUIRichTextLoader(Make<UIRichTextSpriteLoader>());
    ShowView<RichTextExamplePreview>("example_richtext", "Button");
    ShowView<ToggleViewExamplePreview>("example_toggles", "btn_Close");
    ShowView<ControlExamplePreview>("example_controls", "Content/btn_Close");
    ShowView<CustomControlExamplePreview>("example_custom", "btn_Close");
}

TEST_F(ExampleViewsTest, ARowThatFoldsOutIsHigher) {
    Ref<TableViewExamplePreview> view = UIManager::CreateView<TableViewExamplePreview>(ViewLayer::Max);
    Frames(4);
    Ptr<Node> list = view->Root()->Find("VerticalTableView");
    // The distance between the first two titles. Other texts, such as the descriptions, are
    // skipped by name; at least two rows must be there.
    auto pitch = [&] {
        RefList<Text> titles;
        for (const Ref<StyledText>& text : list->GetAllBelow<StyledText>())
            if (text->GetNode()->Name() == "txt_title") titles.push_back(text);
        return titles[0]->GetNode()->Position().y - titles[1]->GetNode()->Position().y;
    };
    const float folded = pitch();
    Ptr<Node> row = list->FindDeep("txt_title")->Parent();
    Tap(row->Find("btn_bg"));
    Frames(4);
    Picture("example_list");
    // The open row adds its extra height to the distance, which must grow by more than a fifth.
    EXPECT_GT(pitch(), folded * 1.2f);
    EXPECT_TRUE(row->Find("dropdown")->IsActive());
}

}  // namespace
