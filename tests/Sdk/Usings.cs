global using Tarvik;
global using Tarvik.Core;
global using Tarvik.Devkit;
global using Tarvik.Services;
global using FieldMap = System.Collections.Generic.Dictionary<string, object?>;
