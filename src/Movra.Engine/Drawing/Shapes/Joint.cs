using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A part of a model that clips move. What hangs below it is a mesh of its own.</summary>
[TemplateKind("joint")]
public sealed class Joint : Component;
