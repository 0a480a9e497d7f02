global using Velmora.MiniGames;
global using Velmora.MiniGames.Tape;
