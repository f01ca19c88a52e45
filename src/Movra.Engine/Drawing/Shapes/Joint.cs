using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>
/// A part of a model that clips can move. The shapes on its object and on descendants form a separate mesh.
/// </summary>
[TemplateKind("joint")]
public sealed class Joint : Component;
