using System.Reflection;
using System.Runtime.CompilerServices;

namespace Velmora.Flow;

/// <summary>
/// Code is compiled when it first runs, which would make the first pull and the first puzzle stutter. A worker compiles it beforehand,
/// while the player is still looking at the device.
/// </summary>
public static class Precompiler
{
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    [Lasts(As.Cache)] static Task? work;

    /// <summary>Only the first call of a process starts anything.</summary>
    public static Task Start() => work ??= Task.Factory.StartNew(CompileAll, TaskCreationOptions.LongRunning);

    static void CompileAll()
    {
        Assembly[] assemblies = [typeof(Level).Assembly, typeof(MiniGames.MiniGameView).Assembly, typeof(App).Assembly];
        foreach (var type in assemblies.SelectMany(assembly => assembly.GetTypes()).Where(type => !type.ContainsGenericParameters))
        {
            foreach (var method in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared & ~BindingFlags.Static)))
            {
                if (!method.ContainsGenericParameters && method.GetMethodBody() != null)
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
        // Puzzles read their boards, and solve some, when they are first asked for one.
        foreach (var game in typeof(MiniGames.MiniGame).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(MiniGames.MiniGame))))
            RuntimeHelpers.RunClassConstructor(game.TypeHandle);
        _ = MiniGames.Untangle.UntangleGame.BoardCount;
    }
}
