global using Workshop;
global using Workshop.Checking;
global using Workshop.Icon;
global using Workshop.Making;
global using Workshop.Packs;
