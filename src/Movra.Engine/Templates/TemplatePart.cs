using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>The source of a kit part, which is a template that others use like an element.</summary>
internal sealed record TemplatePart(string File, XElement Root);
