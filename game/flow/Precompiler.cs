using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Velmora.Flow;

/// <summary>
/// Code is compiled when it first runs, which would make the first pull and the first puzzle stutter. A worker compiles it beforehand,
/// while the player is still looking at the device.
/// </summary>
public static class Precompiler
{
    /// <summary>What only developers run is compiled when they do.</summary>
    const string DevelopersRoom = "Velmora.Tools";

    static Task? work;

    /// <summary>Only the first call of a process starts anything.</summary>
    public static Task Start() => work ??= Task.Factory.StartNew(CompileAll, TaskCreationOptions.LongRunning);

    static void CompileAll()
    {
        Compile(typeof(Level).Assembly);
        Compile(typeof(MiniGames.MiniGameView).Assembly);
        Compile(typeof(App).Assembly);
        // Its boards are solved when the class is first used.
        RuntimeHelpers.RunClassConstructor(typeof(MiniGames.LightBoard.LightBoardGame).TypeHandle);
    }

    /// <summary>By the assembly's own tables: reflection would keep an object for each method.</summary>
    static unsafe void Compile(Assembly assembly)
    {
        if (!assembly.TryGetRawMetadata(out byte* tables, out int length))
            return;
        var (reader, module) = (new MetadataReader(tables, length), assembly.ManifestModule.ModuleHandle);
        foreach (var type in reader.TypeDefinitions.Select(reader.GetTypeDefinition))
        {
            if (type.GetGenericParameters().Count > 0 || RoomOf(reader, type).StartsWith(DevelopersRoom))
                continue;
            foreach (var handle in type.GetMethods())
            {
                var method = reader.GetMethodDefinition(handle);
                if (method.RelativeVirtualAddress != 0 && method.GetGenericParameters().Count == 0)
                    RuntimeHelpers.PrepareMethod(module.GetRuntimeMethodHandleFromMetadataToken(MetadataTokens.GetToken(handle)));
            }
        }
    }

    static string RoomOf(MetadataReader reader, TypeDefinition type) => type.GetDeclaringType() is { IsNil: false } outer
        ? RoomOf(reader, reader.GetTypeDefinition(outer))
        : reader.GetString(type.Namespace);
}
