#pragma once
// A button that takes its look from a style.

#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

class StyledButton : public Button {
public:
    Ptr<Image> BG() const { return m_BGComponent; }  // the picture that the style sets
    void SetBG(Ptr<Image> image) { m_BGComponent = image; }

    void ListFields(Fields& f) override {
        Button::ListFields(f);
        f("background", m_BGComponent);
    }

private:
    Ref<Image> m_BGComponent;
};
