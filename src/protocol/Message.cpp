#include "protocol/Message.h"
