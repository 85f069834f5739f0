package com.example.quiro;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
