/*
 * Guards the structure of the code without playing the game. Compiled assemblies are searched for
 * forbidden dependencies and for writes to a part's fields, while folders, sources and the play
 * script are read from disk. The order of Rooms is itself the rule: RoomsBelow turns it into what
 * each room must not use, and the folder test holds the same list against the disk. A new room
 * therefore needs its folder and its right place in the list.
 */
using System.Text.RegularExpressions;
using Mono.Cecil;
using Mono.Cecil.Cil;
using Mono.Cecil.Rocks;
using NetArchTest.Rules;

namespace GameTests;

public partial class HouseTests
{
    /// <summary>The rooms of the game, from the ground up.</summary>
    static readonly string[] Rooms = ["Base", "UIKit", "Player", "Device", "Look", "Bench", "Shop", "Flow", "Tools"];

    /// <summary>
    /// The folder that holds the content folder; the tests find sources and scripts from here.
    /// </summary>
    static readonly string Root = Path.GetDirectoryName(Resources.ContentFolder)!;

    /// <summary>A room that has to ask one above it is given the answer at start-up, in Wiring.</summary>
    [Theory]
    [MemberData(nameof(RoomsBelow))]
    public void ARoomUsesOnlyThoseBelowIt(string room, string[] above)
    {
        var result = Types.InAssembly(typeof(GameFlow).Assembly).That().ResideInNamespace("Velmora." + room)
            .ShouldNot().HaveDependencyOnAny([.. above.Select(name => "Velmora." + name)]).GetResult();
        Assert.True(result.IsSuccessful, $"{room} must not use {string.Join(", ", above)}: {string.Join(", ", result.FailingTypeNames ?? [])}");
    }

    /// <summary>
    /// Each room is paired with those after it in the list: Flow gets only Tools. Tools has none
    /// above it and so gets no row.
    /// </summary>
    public static TheoryData<string, string[]> RoomsBelow()
    {
        var rooms = new TheoryData<string, string[]>();
        for (int i = 0; i < Rooms.Length - 1; i++)
            rooms.Add(Rooms[i], Rooms[(i + 1)..]);
        return rooms;
    }

    /// <summary>
    /// False sorts before true, which puts licences last on both sides. Build folders are left out,
    /// and case is ignored.
    /// </summary>
    [Fact]
    public void EveryFolderOfTheGameIsARoom() => Assert.Equal(
        [.. Rooms.Order(), "licences"],
        Directory.GetDirectories(Path.Join(Root, "game")).Select(folder => Path.GetFileName(folder)!).Where(name => name is not ("bin" or "obj"))
            .OrderBy(name => name == "licences").ThenBy(name => name, StringComparer.Ordinal), StringComparer.OrdinalIgnoreCase);

    /// <summary>Each assembly, and those of ours that it may use.</summary>
    [Theory]
    [InlineData(typeof(App))]
    [InlineData(typeof(Tarvik.Core.GameRequest<bool>), "Engine")]
    [InlineData(typeof(Velmora.MiniGames.MiniGames), "Engine")]
    [InlineData(typeof(GameFlow), "Engine", "Tarvik", "Velmora.MiniGames")]
    public void AnAssemblyUsesOnlyThoseBelowIt(Type inIt, params string[] below) => Assert.DoesNotContain(
        inIt.Assembly.GetReferencedAssemblies().Select(used => used.Name!).Except(below),
        name => name is "Engine" || name.StartsWith("Tarvik") || name.StartsWith("Velmora"));

    /// <summary>Many topics read a part's state, and one writes it.</summary>
    [Theory]
    [InlineData(nameof(Mat), "spot")]
    [InlineData(nameof(Cleaning), "dirt", "dirtClean")]
    [InlineData(nameof(RepairBench), "broken", "wasBroken")]
    [InlineData(nameof(Refinishing), "refinish", "refinished")]
    public void APartsStateHasOneOwner(string owner, params string[] fields)
    {
        using var game = AssemblyDefinition.ReadAssembly(typeof(GameFlow).Assembly.Location);
        // Stfld is the instruction that stores into an object's field. Splitting the type's full
        // name at dots and slashes makes a nested type count as its outer class:
        // Velmora.Room.Mat/Inner gives Mat at index 2. A type in a deeper namespace would give
        // that namespace's name instead.
        var writers =
            from type in game.MainModule.GetAllTypes()
            from method in type.Methods.Where(method => method.HasBody)
            from step in method.Body.Instructions
            where step.OpCode.Code == Code.Stfld && step.Operand is FieldReference field
                && field.DeclaringType.FullName == typeof(Part).FullName && fields.Contains(field.Name)
            select type.FullName.Split('.', '/')[2];
        // Part may set its own fields. The owner must really write one of them, as an empty list
        // fails too. The query runs only here, while the assembly is still open.
        Assert.Equal([owner], writers.Distinct().Where(writer => writer != nameof(Part)));
    }

    /// <summary>The services take whoever plays another kind of build for a tester.</summary>
    [Fact]
    public void WhoeverPlaysGetsARelease()
    {
        string play = File.ReadAllText(Path.Join(Root, "play"));
        // The folder that the script starts the game from and the build that it makes must both be
        // the release.
        Assert.Matches("(?m)^game=.*/release/", play);
        Assert.Contains("dotnet build game -c Release", play);
    }

    /// <summary>A namespace is the assembly and the folders below it, the first of them at least.</summary>
    [Theory]
    [InlineData("game", "Velmora")]
    [InlineData("sdk", "Tarvik")]
    [InlineData("minigames", "Velmora.MiniGames")]
    [InlineData("workshop", "Workshop")]
    public void ANamespaceTellsItsFolder(string assembly, string name)
    {
        string top = Path.Join(Root, assembly);
        Assert.All(Directory.GetFiles(top, "*.cs", SearchOption.AllDirectories), file =>
        {
            // A source without a namespace line of its own, such as one with only top-level
            // attributes, is passed over.
            if (NamespaceLine().Match(File.ReadAllText(file)) is not { Success: true } line)
                return;
            string[] folders = Path.GetRelativePath(top, file).Split(Path.DirectorySeparatorChar)[..^1];
            // The core folder counts as the top of its assembly, so its files carry the bare name.
            if (assembly == "minigames" && folders is ["core", ..])
                folders = [];
            // A file in game/bench/tools may say Velmora.Bench or Velmora.Bench.Tools, but not
            // Velmora alone. A file at the top has no folders to add, so only the bare name is
            // left.
            var allowed = Enumerable.Range(1, Math.Max(1, folders.Length)).Select(depth => string.Join('.', [name, .. folders.Take(depth)]));
            Assert.Contains(line.Groups[1].Value, allowed, StringComparer.OrdinalIgnoreCase);
        });
    }

    /// <summary>
    /// Multiline lets the match begin below the usings, and the group leaves out the semicolon.
    /// </summary>
    [GeneratedRegex(@"^namespace (\S+);", RegexOptions.Multiline)]
    private static partial Regex NamespaceLine();
}
