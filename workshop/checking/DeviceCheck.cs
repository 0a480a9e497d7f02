namespace Workshop.Checking;

/// <summary>Finds what would spoil a job on a device, and says it in words that its modeller can act on.</summary>
public static class DeviceCheck
{
    /// <summary>Of a made device, loaded as the game loads it.</summary>
    public static List<string> FaultsOf(string key)
    {
        if (Specimen.Load(key) is not { } device)
            return ["It does not load."];
        List<string> faults = [.. FaultsOf(device), .. StoryCheck.Faults(device, JobInfo.TicketWords(key))];
        device.Model.DestroyNow();
        return faults;
    }

    /// <summary>Of its record, plan, shapes and surfaces. These two are looked at only once the rest makes sense.</summary>
    public static List<string> FaultsOf(Specimen device)
    {
        List<string> faults = [.. RecordCheck.BuildFaults(device)];
        if (faults.Count == 0)
        {
            faults.AddRange(new ShapeCheck(device).Faults());
            faults.AddRange(device.Pieces.SelectMany(piece => new SurfaceCheck(piece, device.Data.radius).Faults()));
        }
        return [.. faults, .. RecordCheck.JobFaults(device)];
    }
}
