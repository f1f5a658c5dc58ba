#pragma once
#include "engine/base/Json.h"

namespace Engine {

// Copies the described members of a value. What a pointer holds is copied too, as the records know it.
void CopyValue(const Type& type, void* to, const void* from, const Records& records);

}
