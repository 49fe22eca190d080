/*
 * Three chained preview views share one prefab and differ in the preset they give the top bar. The
 * base class hands its preset to the action provider and writes the preset's name in the centre.
 * The next button opens the following view, until the last one hides the buttons.
 */
#include "ui/windows/ActionBarPreviews.h"

#include "ui/core/UIManager.h"
#include "ui/style/StyledText.h"

UIActionBarViewTest::UIActionBarViewTest(const std::string& name, EProviderType type, std::string typeName)
    : mType(type), mTypeName(std::move(typeName)) {
    SetName(name);
    SetAsset("uiactionbarviewtest/prefab/uiactionbarviewtest.assetbundle");
}

void UIActionBarViewTest::OnCreateProvider() {
    UIActionBarBaseView::OnCreateProvider();
    ActionProvider->SetType(mType, *this);
}

void UIActionBarViewTest::OnBind(Binder& node) {
    node("CenterContent/CenterText", mCenterText);
    node("Buttons", mButtons);
    node("Buttons/CloseBtn", &UIActionBarViewTest::OnClose);
    // The method is virtual, so this one binding runs each subclass's own OnNext.
    node("Buttons/NextBtn", &UIActionBarViewTest::OnNext);
}

void UIActionBarViewTest::OnInitializeComponent() { mCenterText->SetText(mTypeName); }

void UIActionBarViewTest::OnNext() { UIManager::CreateActionBarView<UIActionBarViewTest2>(); }
void UIActionBarViewTest2::OnNext() { UIManager::CreateActionBarView<UIActionBarViewTest3>(); }

void UIActionBarViewTest3::OnCreateProvider() {
    UIActionBarViewTest::OnCreateProvider();
    ActionProvider->SetTitle("标题");  // "Title"
}

void UIActionBarViewTest3::OnInitializeComponent() {
    UIActionBarViewTest::OnInitializeComponent();
    // Hides the close button too, since it sits under the same node.
    mButtons->SetActive(false);
}
