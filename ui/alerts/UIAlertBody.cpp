/*
 * Joins a body to the window around it. OpenAlert wraps the body in an AlertAroundBody, which adds
 * it while initializing and passes each resume on to it as a reset.
 */
#include "ui/alerts/UIAlertBody.h"

#include "ui/core/UIManager.h"

namespace {

class AlertAroundBody : public UIAlertView {
public:
    explicit AlertAroundBody(Ref<UIItem> content) : mContent(std::move(content)) {}
    void OnResume() override {
        if (mContent) mContent->OnReset();
    }

private:
    void OnInitializeComponent() override {
        UIAlertView::OnInitializeComponent();
        AddBody(mContent);
    }
    Ref<UIItem> mContent;
};

}  // namespace

void UIAlertBody::OnInitialize() {
    UIItem::OnInitialize();
    if (!IsAlive()) return;
    // A cross that the body has bound itself isn't returned here, so it doesn't get a second
    // handler.
    if (const Ptr<Node> cross = UnboundCloseButton(*this)) AddButton(cross, {this, &UIAlertBody::CloseAlert});
}

void UIAlertBody::CloseAlert() {
    // Without a window, the body closes its container instead.
    if (const Ref<UIAlertView> window = mAlert.Lock())
        window->Close();
    else
        CloseContainer();
}

void OpenAlert(const Ref<UIItem>& body, const AlertPlace& place) {
    UIManager::OpenAlertView(Make<AlertAroundBody>(body), place);
}

Ptr<UIItem> TopAlertBody() {
    Ptr<UIAlertView> top = UIManager::TryGetTopViewAsType<UIAlertView>();
    return top ? top->Body() : nullptr;
}
