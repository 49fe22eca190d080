#pragma once
// The windows of the tower defence, which are opened by the names of their classes.

#include <any>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "engine/object/Node.h"

class Image;

namespace TD {

using WindowData = std::vector<std::any>;  // numbers are int32_t, texts std::string, actions Callback<>

class UIAbstract : public Counted {
public:
    Ptr<Node> GetWindowObj() const { return Unbuilt(); }  // none until it has loaded
    void SetImage(Ptr<Image> image, const std::string& name, bool nativeSize) { Unbuilt(); }
};

struct UIManager {
    static void Init() { Unbuilt(); }
    static void Destroy() { Unbuilt(); }
    static Ptr<UIAbstract> OpenWindow(const std::string& classEnum, Ptr<UIAbstract> parent = nullptr,
                                      WindowData param = {}) {
        return Unbuilt();
    }
    static void CloseWindow(Ptr<UIAbstract> window) { Unbuilt(); }
    static void CloseWindow(const std::string& classEnum) { Unbuilt(); }
};

// Those that are always open.
struct CommonUIManager {
    static void Init() { Unbuilt(); }
    static void Destroy() { Unbuilt(); }
};

}  // namespace TD
