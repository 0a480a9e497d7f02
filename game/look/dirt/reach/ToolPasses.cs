namespace Velmora.Look;

/// <summary>Where the tool has just passed over the part. Places are in the part's own frame; nothing here allocates.</summary>
sealed class ToolPasses
{
    /// <summary>The tool's own half length, as a share of the reach that its stamps are given.</summary>
    const float Face = 0.75f;

    /// <summary>Contacts nearer to one another than this share of the tool are one.</summary>
    const float Same = 0.25f;

    readonly (Vector3 At, Vector3 ToEye)[] contacts = new (Vector3, Vector3)[32];
    (Vector3 At, Vector3 ToEye) latest;
    int count;
    float radius;

    /// <param name="toEye">Zero where the tool takes whatever way a face looks.</param>
    public void Note(Vector3 at, float reach, Vector3 toEye)
    {
        radius = Face * reach;
        latest = (at, toEye);
        if (count == 0 || Vector3.Distance(contacts[(count - 1) % contacts.Length].At, at) > Same * radius)
            contacts[count++ % contacts.Length] = latest;
    }

    /// <summary>What turns a little away beside the tool counts as well: nobody sees from here whether it is clean.</summary>
    public bool Cover(Vector3 place, Vector3 normal)
    {
        const float TurnsAway = -0.35f;
        for (int i = Math.Min(count, contacts.Length); i > 0; i--)
        {
            if (Covers(contacts[i - 1]))
                return true;
        }
        return count > 0 && Covers(latest);

        bool Covers((Vector3 At, Vector3 ToEye) contact) =>
            Vector3.DistanceSquared(place, contact.At) < radius * radius && Vector3.Dot(normal, contact.ToEye) >= TurnsAway;
    }

    public void Forget() => count = 0;
}
