#pragma once
#include "app/Features.h"
#include "app/MobileGameContext.h"
#include "support/TestKernel.h"

// The start of the game for tests that install only some of its features: what the game's context does, without its screens.
class Start {
public:
    Start(TestKernel&, std::initializer_list<features::Install*>);
    void begin(); // until the specs are there, and whoever can log in by himself is on his way

private:
    TestKernel& _game;
    context::LoginBarriers _barriers;
    Scope _scope;
};

// Makes an account and logs in with it, as the login screen does, whatever the test stands on: TestGame, Shown or Application.
void logIn(TestKernel&, const char* name = "Guest", const char* email = "", const char* password = "");
