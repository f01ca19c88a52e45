using System.Xml.Linq;

namespace Movra.Engine.Templates;

/// <summary>The source of a template that others use as an element.</summary>
internal sealed record TemplatePart(string File, XElement Root);
