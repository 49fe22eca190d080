/*
 * Reads colours from texts of comma-separated channels and tints particle systems below a node.
 * One ToColor() returns the problem as a text, empty on success; the other logs it and returns the
 * colour anyway.
 */
#include "foundation/utils/Util.h"

#include "engine/anim/ParticleSystem.h"
#include "engine/text/Parse.h"
#include "engine/world/WorldRenderer.h"
#include "foundation/basic/logging/QNLogger.h"

std::string Util::ToColor(std::string_view txt, Color& color) {
    constexpr std::string_view fullWidthComma = "，";
    constexpr const char* channelProblems[] = {"The colour's red can't be read", "The colour's green can't be read",
                                               "The colour's blue can't be read"};
    // The colour is reset first and filled only after all three channels are read, so a failure
    // never leaves a partial one.
    color = {};
    const std::string text = Replaced(std::string(Trim(txt)), fullWidthComma, ",");
    const auto parts = Split(text, ',');
    if (parts.size() < 3) return "The text is no colour";
    float channels[3];
    for (int i = 0; i < 3; ++i) {
        const auto number = ParseNumber<int32_t>(parts[i]);
        if (!number) return channelProblems[i];
        // Channels go from 0 to 255 in the text: "255,51,0" gives 1, 0.2 and 0. Parts after the
        // third are ignored, and alpha is 1.
        channels[i] = static_cast<float>(*number) / 255;
    }
    color = {channels[0], channels[1], channels[2], 1};
    return {};
}

Color Util::ToColor(std::string_view txt) {
    Color color;
    const std::string problem = ToColor(txt, color);
    if (!problem.empty()) QNLogger::LogError(problem);
    return color;
}

void ParticleSystemHelper::SetMaterialColor(Ptr<Node> trans, const Color& color) {
    for (const Ref<ParticleSystem>& particles : trans->GetAllBelow<ParticleSystem>(/*inactiveToo=*/true)) {
        const Ptr<WorldRenderer> renderer = particles->Get<WorldRenderer>();
        if (renderer) renderer->OwnMaterial()->SetColor("_TintColor", color);
    }
}
