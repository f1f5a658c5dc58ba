#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Triggers {

// How far the script of a block is. Saved by name.
enum class BlockStatus {
    INACTIVE,  // switched off by the database, for good
    NOT_STARTED,
    IN_PROGRESS,
    FINISHED
};
ENUM(BlockStatus, INACTIVE, NOT_STARTED, IN_PROGRESS, FINISHED)

}
