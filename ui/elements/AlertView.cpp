/*
 * Asks a question with two buttons. Init stores one callback for each, and a tap hides the view
 * before its callback runs, so a callback that calls Init and Show leaves the next question
 * visible.
 */
#include "ui/elements/AlertView.h"

namespace Bramblewick {

void AlertView::OnAwake() {
    submitButton->onClick.Clear();
    submitButton->onClick.Add(this, [this] { Answer(SubmitClicked); });
    declineButton->onClick.Clear();
    declineButton->onClick.Add(this, [this] { Answer(DeclineClicked); });
}

void AlertView::Init(const std::string& words, Callback<> submit, Callback<> decline) {
    text->SetText(words);
    SubmitClicked = std::move(submit);
    DeclineClicked = std::move(decline);
}

void AlertView::Answer(const Callback<>& clicked) {
    auto answer = clicked;  // it may ask the next question with this very view
    Hide();
    answer();
}

}
