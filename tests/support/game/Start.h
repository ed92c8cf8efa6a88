#pragma once
#include "app/Features.h"
#include "app/MobileGameContext.h"
#include "support/TestKernel.h"

// Starts the game for tests that install only some features, without screens.
class Start {
public:
    Start(TestKernel&, std::initializer_list<features::Install*>);
    void begin(); // loads the specs and starts an automatic login if possible

private:
    TestKernel& _game;
    context::LoginBarriers _barriers;
    Scope _scope;
};

// Creates an account and logs in with it, like the login screen. Works with TestGame, Shown and Application.
void logIn(TestKernel&, const char* name = "Guest", const char* email = "", const char* password = "");
