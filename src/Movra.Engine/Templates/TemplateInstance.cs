namespace Movra.Engine.Templates;

/// <summary>The objects and components of one instance while it is made, by their places in the template.</summary>
internal readonly record struct TemplateInstance(SceneObject?[] Objects, Component[] Components);
