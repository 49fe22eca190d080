#pragma once
// Small parts for templates. No present one carries them.

#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"

// A repeating picture. When it starts or changes its size, it takes the number of cells from the slider above it.
class CellSliderImage : public RawImage {
public:
    void OnStart() override;
    void OnRectChanged() override;

private:
    void ShowCells();

    Ref<Slider> mSlider;
};

// Keys and values noted on a node, for people who look at its template.
class CCBPropertyDisplayer : public Component {
public:
    struct Property {
        std::string Key, Value;
        void ListFields(Fields& f) { f("key", Key)("value", Value); }
    };
    std::string ComponentName;
    std::vector<Property> propertyDict;

    void AddProperty(std::string key, const FormatArgument& value) {
        propertyDict.push_back({std::move(key), Format("{0}", value)});
    }
    void ListFields(Fields& f) override { f("componentName", ComponentName)("properties", propertyDict); }
};
