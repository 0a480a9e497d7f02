/*
 * Checks the two ways by which DeviceLoader gets a device: a model file with a JSON record, and
 * the bundle it turns to when that way fails. PutDevice and PutBundle lay out the files for each.
 * The tests then load, spoil or unload the device, and look for one clear complaint and for
 * nothing left under ModelHolder.
 */
using System.IO.Compression;

namespace GameTests;

public class LoaderTests
{
    /// <summary>
    /// The byte order mark at the front must not disturb the reading, and n0 has to be found as a
    /// node of the model.
    /// </summary>
    const string Record = "\uFEFF{'key':'R','parts':[{'id':'n0'}]}";

    static byte[] ModelFile => QE_ModelBinary.ToBytes(Models.Varied());

    static void PutDevice(byte[] model, string record = Record)
    {
        // Mixed line ends, a second word on a line, an upper-case name and a climbing path try out
        // the list's reader.
        Shelf.Put("ModelTxtJobs.txt", "other Upper\r\nradio\n../radio");
        Shelf.Put("Models/radio.qem", model);
        Shelf.Put("Models/radio.json", record);
    }

    /// <summary>
    /// Makes a bundle as a zip archive; a null record leaves the JSON entry out under its expected
    /// name.
    /// </summary>
    static void PutBundle(string? record)
    {
        var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            // A new archive allows one open entry at a time, so the model's has to be closed
            // before the next is created.
            using (var model = zip.CreateEntry("Assets/Velmora/Devices/radio.glb").Open())
                model.Write(ModelFile);
            using var text = new StreamWriter(zip.CreateEntry(record == null ? "other" : "Assets/Velmora/Devices/radio.json").Open());
            text.Write(record);
        }
        // The archive writes its directory when it is disposed, so the bytes are complete only
        // after the block above.
        Shelf.Put("Devices/radio", bytes.ToArray());
    }

    [Fact]
    public void WhatAWorkerUnpackedAheadServesOneLoad() => Rig.Run(() =>
    {
        PutDevice([1, 2, 3]);
        DeviceLoader.Prepare("radio");
        Rig.ExpectLog("its model txt failed");
        Assert.Null(DeviceLoader.Load("radio"));
        // The failed load has used up what was prepared, so the good file that follows is not
        // answered with the old failure.
        Assert.Null(ModelsAhead.Take("Models/radio.qem"));

        PutDevice(ModelFile);
        DeviceLoader.Prepare("radio");
        Assert.Equal(2, DeviceLoader.Load("radio")!.ownMeshes!.Count);
    });

    [Fact]
    public void ADeviceWaitsHiddenAndIsReleasedOnce() => Rig.Run(() =>
    {
        PutDevice(ModelFile);
        var device = DeviceLoader.Load("radio")!;
        (var template, Mesh[] meshes) = (device.template!, [.. device.ownMeshes!]);
        // The template is active itself but hidden by its holder, so a clone placed outside shows
        // without being switched on.
        Assert.True(template.Active && !template.ActiveInScene && template.Clone().ActiveInScene);

        int released = 0;
        // A counter takes the place of the release, to show that a second Unload does nothing
        // more.
        device.releaseTemplate = () => released++;
        device.Unload();
        device.Unload();
        Rig.Frames();
        Assert.Equal((1, false, 2, "R"), (released, template.Alive, meshes.Count(mesh => !mesh.Alive), device.data.key));
    });

    [Theory]
    [InlineData(true, Record)]
    [InlineData(false, "{'key':")]
    [InlineData(false, "")]
    [InlineData(false, "{'key':'R','parts':[null]}")]
    public void ABrokenDeviceIsRefusedOnceAndLeavesNothing(bool cutModel, string record) => Rig.Run(() =>
    {
        PutDevice(cutModel ? ModelFile[..300] : ModelFile, record);
        Rig.ExpectLog("its bundle instead");
        Assert.Null(DeviceLoader.Load("radio"));
        Assert.StartsWith("[Velmora] device radio: its model txt failed (", Assert.Single(Rig.Lines).Text);
        // A half-built template would stay under the holder for the rest of the game.
        Assert.Empty(DeviceLoader.ModelHolder.Children);
    });

    [Fact]
    public void ABrokenOrMissingModelFileGivesWayToTheBundle() => Rig.Run(() =>
    {
        PutDevice(ModelFile[..300]);
        PutBundle(Record);
        Rig.ExpectLog("its bundle instead");
        Assert.NotNull(DeviceLoader.Load("radio")?.bundle);
        Rig.ExpectLog("[Velmora] device bundle missing: ");
        // This name is in the list of models but has no files at all, so both ways fail.
        Assert.Null(DeviceLoader.Load("other"));
    });

    [Theory]
    [InlineData(Record, null)]
    [InlineData(null, "(model True, json False)")]
    [InlineData("[", "its bundle failed")]
    public void ABundleIsTheLastRoad(string? record, string? complaint) => Rig.Run(() =>
    {
        PutBundle(record);
        if (complaint != null)
            Rig.ExpectLog(complaint);
        Assert.True(DeviceLoader.CanLoad("RADIO"));
        var device = DeviceLoader.Load("radio");
        // The part must be found exactly when no complaint is expected; a device that was refused
        // counts as not found.
        Assert.Equal(complaint == null, device?.template?.Find("n0") != null);

        device?.Unload();
        Rig.Frames();
        Assert.Empty(DeviceLoader.ModelHolder.Children);
    });

    [Fact]
    public void TheListsSayWhatCanBeLoaded() => Rig.Run(() =>
    {
        PutDevice(ModelFile);
        Shelf.Put("BundledJobs.txt", "lamp");
        string?[] keys = ["radio", "Upper", "upper", "LAMP", "../radio", "", null];
        // Names in the model list must match in case, while bundled ones need not, so upper fails
        // and LAMP passes. The climbing path is refused although it is listed.
        Assert.Equal(["radio", "Upper", "LAMP"], keys.Where(DeviceLoader.CanLoad));
    });

    [Fact]
    public void AJobIsPlayableWhenItsModelIsThere() => Rig.Run(() =>
    {
        PutDevice(ModelFile);
        Shelf.Put("BundledJobs.txt", "lamp");
        Shelf.Put("Levels/1.txt", Shelf.Level("a", "'base':{'glb':'models/radio.glb'}"));
        Shelf.Put("Levels/2.txt", Shelf.Level("b", "'base':{'glb':'gone.glb'}"));
        Shelf.Put("Levels/3.txt", Shelf.Level("lamp", "'base':{'glb':'gone.glb'}"));
        Shelf.Put("Levels/4.txt", Shelf.Level("pieces"));
        // Level 1 has its base model, level 3 is bundled under its own key, and level 4 names no
        // base. Only level 2 needs a model that isn't there.
        Assert.Equal([0, 2, 3], Enumerable.Range(-1, 6).Where(GameLevels.Playable));
    });
}
