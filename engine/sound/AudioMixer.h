#pragma once
// Named volumes in decibels that sources are heard through (AudioSource.cpp).

#include "engine/assets/Asset.h"

class AudioMixer : public Asset {
public:
    float Decibels(std::string_view name) const;  // 0 for a name that it hasn't
    void SetDecibels(std::string_view name, float decibels);

    void ListFields(Fields& f) override { f("volumes", volumes); }

private:
    struct Volume {
        std::string name;
        float decibels = 0;
        void ListFields(Fields& f) { f("name", name)("decibels", decibels); }
    };
    std::vector<Volume> volumes;
};
