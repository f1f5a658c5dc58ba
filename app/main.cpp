#include "engine/host/Options.h"

int main(int count, char** arguments) {
    Engine::ParseOptionsOrExit(count, arguments);
}
