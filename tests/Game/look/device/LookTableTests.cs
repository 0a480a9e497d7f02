/*
 * Walks the devices in the shipped materials table, loads each template and checks that
 * DeviceLook.Match picks each table entry for at least one of the device's materials.
 */
using Newtonsoft.Json.Linq;
using Testing;

namespace GameTests;

public class LookTableTests
{
    /// <summary>A colour that is changed in a modelling script would silently lose its finish.</summary>
    [Fact]
    public void EachShippedEntryFitsAMaterialOfItsDevice() => Rig.Run(() =>
    {
        foreach (var (key, _) in (JObject)DeviceLook.ReadMaterials("devices", null)!)
        {
            var entries = DeviceLook.Entries("devices", key);
            var materials = LookUtil.MaterialsUnder(DeviceLoader.Load(key)!.template);
            // A material yields one entry or null, so an entry that loses every match to another
            // one is missing here and fails below.
            var fitted = materials.Select(material => EntryOf(material, entries)).ToHashSet();
            Assert.All(entries, entry => Assert.True(fitted.Contains(entry), $"{key}: {entry}"));
        }
    });

    static JToken? EntryOf(Material material, JArray entries)
    {
        var finish = DeviceLook.LookOrigin.Of(material);
        // Surface above 0.5 counts as blended.
        return DeviceLook.Match(material, entries, finish.baseLin, finish.rough, finish.metal, finish.cc, finish.ccr,
            map: material.Has("baseColorTexture") && material.GetTexture("baseColorTexture") != null, mr: false,
            blend: DeviceLook.Get(material, LookIds.Surface, 0) > 0.5f);
    }
}
