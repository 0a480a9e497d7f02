/*
 * Builds the content of a request from a text. The Json and Plain factories pick the body type,
 * and the properties can still be changed until ToContent reads them and makes a new StringContent
 * from text, encoding and media type name.
 */
using System.Text;

namespace Tarvik.Devkit;

public interface IHttpBody
{
    HttpContent ToContent();
}

/// <summary>A text with its media type.</summary>
public sealed class SimpleBody(BodyType bodyType, string body) : IHttpBody
{
    public BodyType BodyType { get; set; } = bodyType;
    public Encoding Encoding { get; set; } = Encoding.UTF8;
    public string Body { get; set; } = body;

    public static SimpleBody Json(object? obj) => new(BodyType.Json, obj.ToJson());

    public static SimpleBody Plain(string text) => new(BodyType.Text, text);

    public HttpContent ToContent() => new StringContent(Body, Encoding, BodyType.MediaTypeName());
}

public enum BodyType
{
    Form,
    XWwwForm,
    Text,
    Json,
    JavaScript,
    Html,
    XML,
    Binary,
}

public static class BodyTypeExtensions
{
    /// <summary>
    /// Binary has no arm of its own, so it gets the last name, as does a value outside the
    /// enumeration.
    /// </summary>
    public static string MediaTypeName(this BodyType type) => type switch
    {
        BodyType.Form => "multipart/form-data",
        BodyType.XWwwForm => "application/x-www-form-urlencoded",
        BodyType.Text => "text/plain",
        BodyType.Json => "application/json",
        BodyType.JavaScript => "application/javascript",
        BodyType.Html => "text/html",
        BodyType.XML => "text/xml",
        _ => "application/x-msdownload",
    };
}
