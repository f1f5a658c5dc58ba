#pragma once
#include "services/sdk/NativeArea.h"

namespace PublisherSdk {

// Signing in, so that a player finds his game on every device. The screens belong to the library; how they
// end comes through SocialBridge.h. An id is as good as a password: it goes into no log and on no screen.
class publisherSocial : public NativeArea {
public:
    publisherSocial() : NativeArea("publisherSocialEngineWrapper") {}

    OptionalText currentSocialId() const { return Call<OptionalText>("currentSocialId"); }
    OptionalText currentSocialDisplayName() const { return Call<OptionalText>("currentSocialDisplayName"); }
    OptionalText lastSocialId() const { return Call<OptionalText>("lastSocialId"); }
    bool isAuthenticated() const { return isCurrentAuthenticated(); }
    bool isCurrentAuthenticated() const { return Call<bool>("isCurrentAuthenticated"); }
    bool isCurrentGuest() const { return Call<bool>("isCurrentGuest"); }
    bool isLastGuest() const { return Call<bool>("isLastGuest"); }
    bool isCurrentPersonalized() const { return Call<bool>("isCurrentPersonalized"); }
    bool isSocialInitialized() const { return Call<bool>("isSocialInitialized"); }

    void presentSignIn() { Call("presentSignIn"); }
    void presentSignInWithOrigin(const std::string& origin) { Call("presentSignInWithOrigin", origin); }
    void presentProfile() { Call("presentProfile"); }
    void presentProfileWithOrigin(const std::string& origin) { Call("presentProfileWithOrigin", origin); }
    void presentNewsletterSignup() { Call("presentNewsletterSignup"); }
    void presentNewsletterSignupWithOrigin(const std::string& origin) {
        Call("presentNewsletterSignupWithOrigin", origin);
    }
    void logoutCurrentUser() { Call("logoutCurrentUser"); }
    // Shows the player a post, which goes out only if he wants it to. How that ends comes as a message.
    void shareLink(const std::string& words, const std::string& address) { Call("shareLink", words, address); }
    void performCrossAppLogin() { Call("performCrossAppLogin"); }
    void changeSocialDisplayName(const std::string& name) { Call("changeSocialDisplayName", name); }
    void fetchCurrentAppDataKey() { Call("fetchCurrentAppDataKey"); }
    void selectSocialAppDataKey(const std::string& key) { Call("selectSocialAppDataKey", key); }

    [[noreturn]] void currentSocialEmail() const { NotImplemented("currentSocialEmail"); }
    [[noreturn]] void fetchCurrentSocialProfilePicture() { NotImplemented("fetchCurrentSocialProfilePicture"); }
};

}
