namespace Tarvik.Services.Network;

/// <summary>Opens the session that its header names, or goes on with it.</summary>
[ZAMessage("z_cs_init_session")]
public sealed class CSInitSession : CSMessage;

[ZAMessage("z_sc_init_session")]
public sealed class SCInitSession : SCMessage
{
    public const int STATE_NEW_SESSION = 0;
    public const int STATE_OLD_SESSION = 1;

    public int state;

    /// <summary>0 when the server has no side channel.</summary>
    public int udpPort;

    public override void OnData() { }
}

[ZAMessage("z_sc_restart_session")]
public sealed class SCRestartSession : SCMessage
{
    public override void OnData() { }
}

[ZAMessage("z_sc_close_session")]
public sealed class SCCloseSession : SCMessage
{
    public int reason;

    public override void OnData() { }
}

[ZAMessage("z_ping")]
public sealed class ZPing : CSMessage, ICSBinary
{
    public string scene_name = Scene.Name;

    public byte[] ToBytes()
    {
        var writer = initWriter(128);
        writer.WriteString(scene_name);
        return writer.ToArray();
    }
}

/// <summary>Its arrival is all that counts.</summary>
[ZAMessage("z_pong")]
public sealed class ZPong : SCMessage, ISCBinary
{
    public void FromBytes(byte[] bytes) => initReader(bytes);

    public override void OnData() { }
}

[ZAMessage("z_time_ping")]
public sealed class ZTimePing : CSMessage;

/// <summary>The time is in its header.</summary>
[ZAMessage("z_time_pong")]
public sealed class ZTimePong : SCMessage
{
    public override void OnData() { }
}

/// <summary>A message of the game's has arrived, or has been dealt with: the flags of its header say which.</summary>
[ZAMessage("cs_sc_response")]
public sealed class CSSCResponse : SCMessage
{
    public bool success;
    public string? code;
    public string? message;

    public override void OnData() => ZCallbackManager.Instance.OnResponse(this);
}

[ZAMessage("cs_compressed_message")]
public sealed class CSCompressedMessage : CSMessage
{
    public string? cs_event;
    public string? cs_data;
}

[ZAMessage("sc_compressed_message")]
public sealed class SCCompressedMessage : SCMessage
{
    public string? sc_event;
    public string? sc_data;

    public override void OnData() { }
}

/// <summary>Knocks at the side channel.</summary>
[ZAMessage("cs_udp_init")]
public sealed class CSUdpInit : CSMessage;

[ZAMessage("sc_udp_init")]
public sealed class SCUdpInit : SCMessage
{
    public override void OnData()
    {
        SessionListener4Udp.setupUdpSuccess = true;
        LogUtil.Log("SETUP UDP SUCCESS!!!");
    }
}
