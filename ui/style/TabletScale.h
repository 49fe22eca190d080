#pragma once

constexpr float TabletScale = 0.811f;  // on a tablet's lower screen, of what is laid out for a phone's
