using Movra.Engine.Templates;

namespace Movra.Engine.Drawing.Shapes;

/// <summary>A part of a model that clips can move. The shapes below it have their own mesh.</summary>
[TemplateKind("joint")]
public sealed class Joint : Component;
