#pragma once
// The fixture of tests of controls: a board in the client's window on which they are put.

#include "engine/ui/Image.h"
#include "ui/core/UITest.h"
#include "ui/style/UIControlUtilitys.h"

class ControlTest : public UITest {
protected:
    void SetUp() override {
        UITest::SetUp();
        mBoard = UIControlUtilitys::CreateUIObject("board", Agent::windows());
        mBoard->FillParent();
        mBoard->Add<Image>()->SetColor({0.106f, 0.149f, 0.22f, 1});
    }
    // By its upper left corner.
    static void Put(Ptr<Component> control, Vector2 at, Vector2 size = {}) {
        control->GetNode()->SetAnchors({0, 1}, {0, 1});
        control->GetNode()->SetPivot({0, 1});
        control->GetNode()->SetAnchoredPosition({at.x, -at.y});
        if (size != Vector2{}) control->GetNode()->SetSize(size);
    }
    template <class T>
    Ptr<T> Add(Vector2 at = {}, Vector2 size = {}) {
        Ref<Node> node = UIControlUtilitys::CreateUIObject("control", mBoard);
        node->SetSize(size);
        Ptr<T> control = node->template Add<T>();
        Put(control, at);
        return control;
    }
    Ptr<Node> mBoard;
};
