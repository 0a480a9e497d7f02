global using Tarvik.Helpers.Container;
global using Tarvik.Helpers.Devkit;
global using Tarvik.Helpers.EventBus;
global using Tarvik.Modules.Account;
global using Tarvik.Modules.GameData;
global using Tarvik.Modules.SaveLoad;
