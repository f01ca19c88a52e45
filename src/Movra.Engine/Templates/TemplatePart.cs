using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>The source of a kit part: a template that other templates use like an element.</summary>
internal sealed record TemplatePart(string File, XElement Root);
