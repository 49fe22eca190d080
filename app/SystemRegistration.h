/*
 * Builds a table row from a system's type: a function that makes the system and one that stores it
 * in the manager's own field. SystemSlot finds that field by class, through one specialization for
 * each row of KEL_SYSTEMS.
 */
#pragma once
// How a row of the registration table is written: RegisterSystem<ChatSystem>(100).

#include "app/KelSystemManager.h"

template <class System>
struct SystemSlot;  // the manager's field of a system
#define KEL_SYSTEM_SLOT(Class, Getter)                                                 \
    template <>                                                                        \
    struct SystemSlot<Class> {                                                         \
        static Ref<Class>& Of(KelSystemManager& manager) { return manager.m##Getter; } \
    };
KEL_SYSTEMS(KEL_SYSTEM_SLOT)
#undef KEL_SYSTEM_SLOT

template <class System>
SystemRegistration RegisterSystem(int order, int preLogin = 0) {
    return {typeid(System), order, preLogin,
            [](KelSystemManager& manager) -> Ref<KelBaseSystem> { return Make<System>(manager); },
            [](KelSystemManager& manager, Ptr<KelBaseSystem> system) {
                // The cast relies on getting the system that this row's first function made.
                SystemSlot<System>::Of(manager) = Ptr<System>(static_cast<System*>(system.Raw()));
            }};
}

std::vector<SystemRegistration> RegisteredSystems();
