#include "app/SystemRegistration.h"

#include "app/audio/AudioSystem.h"
#include "app/display/DisplayCaseSystem.h"
#include "assets/content/DownloadContentSystem.h"
#include "login/LoginSystem.h"
#include "login/SessionSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

// The order of installing: by order value, then by row. A new system needs its line here and its getter in SystemList.h.
std::vector<SystemRegistration> RegisteredSystems() {
    return {
        RegisterSystem<NetSystem>(30, 3),     RegisterSystem<AudioSystem>(40),
        RegisterSystem<SessionSystem>(60, 6), RegisterSystem<DownloadContentSystem>(100),
        RegisterSystem<LoginSystem>(100, 4),  RegisterSystem<DisplayCaseSystem>(100),
    };
}
