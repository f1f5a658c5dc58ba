#pragma once
#include "framework/core/Callback.h"
#include <any>

namespace Bramblewick {

// How one opening of a window goes:
//     uiManager->ShowDialogWindow("PlayOnWindow",
//         {.Data = PlayOnWindow::Data{.moves = 5}, .CloseOnClick = true,
//          .OnSubmitCallback = {this, [this] { PlayOn(); }}},
//         TargetDialog::CURRENT);
// The callbacks outlive a change of scene and are dropped once their receiver has ended.
struct WindowOptions {
    std::any Data = {};                // the window's own record, by convention its class's nested Data
    bool IsClear = false;              // no darkness behind the dialog that this request opens; taps are still caught
    bool CloseOnClick = false;         // a tap beside the window cancels it
    Callback<> OnCloseCallback = {};   // the window has gone, whatever the reason; comes last
    Callback<> OnSubmitCallback = {};  // submitted: as the window begins to close
    Callback<> OnCancelCallback = {};  // cancelled by button, back key or a tap beside it, or it couldn't be shown

    static WindowOptions Default() { return {}; }
    static WindowOptions ClickableBlackout() { return {.CloseOnClick = true}; }
    static WindowOptions TransparentBlackout() { return {.IsClear = true, .CloseOnClick = true}; }
};

enum class TargetDialog {
    CURRENT,  // over the window on screen, which comes back afterwards; waits when that one is still moving
    NEW,      // after all that is open or waiting
    ABOVE,    // over everything and at once, lessons and the loading screen too; it stays when the scene changes
};

}
