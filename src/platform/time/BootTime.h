#pragma once

double secondsSinceBoot(); // also counts while the computer sleeps
