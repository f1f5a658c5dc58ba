#include "services/sdk/NativeArea.h"

namespace PublisherSdk {

void NativeArea::NotImplemented(const char* operation) const {
    throw NativeError(std::string(className) + "." + operation + " is not implemented on this device");
}

void NativeArea::WrongAnswer(const char* method) const {
    throw NativeError(std::string(className) + "." + method + " has answered with a value of another type");
}

}
