/*
 * Opens and closes views through UIManager and checks what the shared action bar then shows. The
 * test views differ by the provider type in their template argument and load the same asset. Bar
 * and Buttons look up the nodes at each call, so an expectation reads the bar as it stands at that
 * moment; many steps let two frames pass first. Alerts, the back key and the strips at the
 * screen's edges are tested with the same views.
 */
#include "config/types/GuideTarget.h"
#include "engine/device/PhoneBridge.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/text/Text.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBar.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/cells/ResourceBar.h"
#include "ui/core/UITest.h"

namespace {

using enum EProviderType;

// Any node that exists serves these.
template <EProviderType type>
struct BarView : UIActionBarBaseView {
    BarView() {
        SetName("BarView");
        SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle");
    }
    void OnCreateProvider() override {
        UIActionBarBaseView::OnCreateProvider();
        // The type's number in the title tells the views apart: TITLE_BACK_HELP_NORMALBG_MUTEX
        // gives "Title 11".
        ActionProvider->SetType(type, *this)->SetTitle("Title " + std::to_string(static_cast<int>(type)));
    }
    void OnCLickedHelpItem() override { ++helped; }
    int helped = 0;
};

struct Head : UIItem {
    Head() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
};

class ActionBarTest : public UITest {
protected:
    static Ptr<Node> Bar(const std::string& path = "") {
        return Agent::windows()->Find("actionbarviewslayer/UI/ActionBar/uiactionbar" +
                                      (path.empty() ? "" : "/" + path));
    }
    // Names the active children in their order under the anchor, so a button that is there but
    // hidden doesn't count.
    static std::vector<std::string> Buttons(const char* side) {
        std::vector<std::string> names;
        for (const Ref<Node>& button : Bar(side)->Children())
            if (button->IsActive()) names.push_back(button->Name());
        return names;
    }
    using Names = std::vector<std::string>;
};

TEST_F(ActionBarTest, TheBarShowsWhatTheTopViewSays) {
    auto main = UIManager::CreateActionBarView<BarView<NORMAL_BACK>>();
    auto view = UIManager::CreateActionBarView<BarView<TITLE_BACK_HELP_NORMALBG_MUTEX>>();
    Frames(2);
    EXPECT_EQ(Buttons("LeftItemAnchor"), Names{"GO_BACK"});
    EXPECT_EQ(Buttons("RightItemAnchor"), Names{"HELP"});
    Ptr<Text> title = Bar("Title/Text")->Get<Text>();
    EXPECT_EQ(title->GetText(), "Title 11");
    view->ActionProvider->SetTitle("Mail");
    EXPECT_EQ(title->GetText(), "Mail");
    main->ActionProvider->SetTitle("City");
    EXPECT_EQ(title->GetText(), "Mail") << "a covered view doesn't write into the bar";

    Tap(Bar("RightItemAnchor/HELP"));
    EXPECT_EQ(view->helped, 1);
    int left = 0;
    Disposable told = MessageBroker::Receive<ActionBarBaseViewClose_Message>([&] { ++left; });
    Tap(Bar("LeftItemAnchor/GO_BACK"));
    // The handles turn false when their view closes, so they tell which views are left.
    EXPECT_FALSE(view);
    EXPECT_TRUE(main && main->IsVisible()) << "one tap leaves one view";
    EXPECT_EQ(left, 1);
    // Two views with a back button were open, yet the guide finds a single one.
    EXPECT_EQ(UIGuideContainer::GetUIButton(Idientify_Index_Enum::Upgradelevel_Goback_7010810).size(), 1u);
}

TEST_F(ActionBarTest, AHundredViewsMakeNoNewButton) {
    UIManager::CreateActionBarView<BarView<NORMAL_BACK>>();
    auto cycle = [&] {
        UIManager::CreateActionBarView<BarView<TITLE_BACK_HELP_NORMALBG_MUTEX>>()->Close();
        UIManager::CreateActionBarView<BarView<TITLE_CLOSE_NORMALBG>>()->Close();
        Frames(2);
    };
    // One round goes before the count, so what is made once and then kept isn't counted as growth.
    // The loop then opens 50 * 2 = 100 views.
    cycle();
    auto before = LiveObjects::Count();
    for (int i = 0; i < 50; ++i) cycle();
    EXPECT_EQ(LiveObjects::Count(), before);
}

TEST_F(ActionBarTest, FeaturesBringTheirItems) {
    for (EButtonType type : {EButtonType::PLAYER_INFO, EButtonType::STAGE_REWARD})
        UIActionBar::AddExpandItem(type, []() -> Ref<UIItem> { return Make<Head>(); });
    auto main = UIManager::CreateActionBarView<BarView<Main>>();
    EXPECT_EQ(Buttons("RightItemAnchor"), Names{"goldnewnode"});
    EXPECT_TRUE(UIManager::ActionBarViewMgr().GetCurGameUI_ResBarItem()->IsVisible());
    // The item registered for PLAYER_INFO is reached as the head, apart from the buttons of the
    // right anchor.
    Ref<UIItem> head = UIManager::ActionBarViewMgr().GetPlayerHeadNode();
    ASSERT_TRUE(head && head->IsVisible());
    auto stage = UIManager::CreateActionBarView<BarView<TITLE_NORMAL_BACK_STAGE_REWARD>>();
    EXPECT_FALSE(head->IsVisible());
    // The STAGE_REWARD item carries the name of its asset, not that of its button type.
    EXPECT_EQ(Bar("RightItemAnchor")->Children().back()->Name(), "uiautonomyview");
    stage->Close();
    EXPECT_TRUE(head && head->IsVisible()) << "kept while others were on top";
    UIManager::CloseAllView();
    EXPECT_FALSE(head);
    EXPECT_FALSE(UIManager::ActionBarViewMgr().ActionBarVisible());
}

// Leaves as soon as there is a third button.
struct ShyItem : Head {
    void OnShow() override {
        Head::OnShow();
        const Ref<UIActionProvider> provider = UIManager::GetTopActionBarView()->ActionProvider;
        // The item removes itself within its own OnShow, so the provider's list changes while the
        // bar is showing it. GO_BACK and the reward make two, which isn't enough; HELP makes the
        // third.
        if (provider->GetLook().OptionMenuItems.size() > 2) provider->RemoveActionItem(EButtonType::STAGE_REWARD);
    }
};

TEST_F(ActionBarTest, AnItemMayChangeTheBarWhileItIsShown) {
    UIActionBar::AddExpandItem(EButtonType::STAGE_REWARD, []() -> Ref<UIItem> { return Make<ShyItem>(); });
    auto view = UIManager::CreateActionBarView<BarView<NORMAL_BACK>>();
    view->ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::STAGE_REWARD);
    Frames(2);
    EXPECT_EQ(Buttons("RightItemAnchor"), Names{"uiautonomyview"});
    view->ActionProvider->AddActionItem(EBtnAnchorType::enRight, EButtonType::HELP);
    Frames(2);
    EXPECT_EQ(Buttons("RightItemAnchor"), Names{"HELP"});
    EXPECT_EQ(Buttons("LeftItemAnchor"), Names{"GO_BACK"});
}

TEST_F(ActionBarTest, AlertsGoWithTheirView) {
    auto main = UIManager::CreateActionBarView<BarView<Main>>();
    // Both alerts are made while main is on top and so belong to it: they hide when another view
    // covers it, and go when it closes.
    Ref<UIYesNoAlert> first = UIManager::CreateConfirmAlert("First"), second = UIManager::CreateConfirmAlert("Second");
    EXPECT_EQ(main->GetAccompanyingAlertCount(), 2u);
    auto view = UIManager::CreateActionBarView<BarView<NORMAL_BACK>>();
    EXPECT_FALSE(first->GetView()->IsVisible());
    // The key closes the upper view instead, which brings the alerts of main back.
    EXPECT_TRUE(UIManager::OnKeyBack()) << "hidden alerts don't take the key";
    EXPECT_FALSE(view);
    EXPECT_TRUE(first->GetView()->IsVisible());
    main->Close();
    EXPECT_FALSE(first || second);
}

TEST_F(ActionBarTest, CutOutPartsOfTheScreenGetABar) {
    // Answered before the view is made, so its first layout already has the inset: 0.05 of the 640
    // units of width is 32.
    PhoneBridge::Answer("com.petrel.displaymode.DisplayModeHelper", "GetSafeInsetTopHeightRatio",
                        [](const BridgeArguments&) -> JsonValue { return 0.05; });
    auto view = UIManager::CreateActionBarView<BarView<TITLE_BACK_NORMALBG_MUTEX>>();
    Frames(2);
    Ptr<Node> top = Agent::windows()->Find("actionbarviewslayer/UpSafeBound");
    EXPECT_EQ(top->Size().y, 32);
    EXPECT_EQ(Bar()->Size().y, 100);
    // The strip of 32 and the bar of 100 leave 1148 for the view.
    EXPECT_EQ(view->Root()->Size().y, 1280 - 132) << "below the bar";
    view->ActionProvider->SetIsMutex(false);
    Frames(2);
    // Without the mutex the bar takes no room from the view, which grows by 100 to 1248.
    EXPECT_EQ(view->Root()->Size().y, 1280 - 32) << "behind the bar";
    view->ActionProvider->SetShowSafeBound(EShowSafeBound::enDownSafeBound);
    EXPECT_FALSE(top->IsActive());
    Ptr<Node> cover = Agent::windows()->Find("actionbarviewslayer/UI/Views/BlockScene");
    EXPECT_TRUE(cover->IsActive());
    view->Close();
    EXPECT_FALSE(cover->IsActive() || UIManager::ActionBarViewMgr().ActionBarVisible()) << "nothing else is open";
}

}  // namespace
