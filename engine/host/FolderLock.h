#pragma once
#include <string>

namespace Engine {

// Keeps two programs from writing into one folder. The system releases it when the program ends, however it ends.
class FolderLock {
public:
    enum class Use { Alone, Together };  // together: with others that ask for the same
    // A program that was just killed can take a moment to go: patience in ms.
    FolderLock(const std::string& folder, Use use, int patience = 0);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    bool IsFree() const { return isFree; }  // false: another program has it

private:
    int file;
    bool isFree;
};

}
