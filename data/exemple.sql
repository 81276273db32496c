-- The example case: the fire of a warehouse, from the afternoon before to the next morning.
-- Everything in it is invented; the telephone numbers belong to no one.
--
-- The tree is written by outline number alone. Sibling chains, parents and the register of
-- identifiers follow from it at the end.

INSERT INTO ETUDE (ID_ETUDE, ID_MODELE, LIB_ETUDE, NB_LIG_ETUDE, NB_COL_ETUDE, COM_ETUDE) VALUES
 (1, 1, 'La nuit du 14 novembre', 6, 10,
  'Reconstitution heure par heure, du chantier de toiture à l''extinction. Les heures sont celles de la centrale d''alarme, en avance de deux minutes sur l''horloge parlante.');

UPDATE AFFAIRE SET DESC_AFFAIRE =
 'Dans la nuit du 14 au 15 novembre, un incendie détruit la halle B des entrepôts Marescot, quai aux Grains, à Port-Brévan. Personne n''est blessé. L''enquête doit établir l''origine du feu et dire pourquoi les secours n''ont été appelés que soixante-quinze minutes après la première alarme.';

-- The lanes of the steps plan, from top to bottom.
INSERT INTO ACTEUR (ID_ACTEUR, LIB_ACTEUR, COM_ACTEUR) VALUES
 (2, 'Couvreurs', 'Entreprise Lemaire, deux ouvriers et un chef d''équipe, chargés de réparer le chéneau nord.'),
 (3, 'Responsable du dépôt', NULL),
 (4, 'Halle B', 'Le bâtiment et ses équipements : toiture, détecteurs, porte coupe-feu.'),
 (5, 'Gardien de nuit', NULL),
 (6, 'Pompiers', 'Centre de secours de Port-Brévan.');
INSERT INTO R_ETUDE_ACTEUR (ID_ACTEUR, ID_ETUDE, POS_Y_ACTEUR_REA) VALUES
 (2, 1, 1), (3, 1, 2), (4, 1, 3), (5, 1, 4), (6, 1, 5);

CREATE TEMP TABLE PLAN_ETAPES (ID, COLONNE, LIGNE, COORD, LIB, COM);
INSERT INTO PLAN_ETAPES VALUES
 (11, 1, 1, '0', 'Soudure du chéneau à 15h10', 'Travail au chalumeau, au-dessus de l''isolant de la toiture.'),
 (12, 2, 1, '1', 'Départ du chantier à 16h45', NULL),
 (13, 1, 2, '0', 'Arrivée de 40 palettes de carton', NULL),
 (14, 2, 2, '0', 'Chariots mis en charge', NULL),
 (15, 3, 2, '0', 'Fermeture de la halle à 18h40', NULL),
 (16, 4, 3, '2', 'Feu couvant sous la toiture', 'Aucun témoin direct. Étape déduite de l''expertise et de la première alarme.'),
 (17, 5, 3, '0', 'Détecteur 7 en alarme à 22h40', NULL),
 (18, 7, 3, '4', 'Embrasement de la halle à 23h52', NULL),
 (19, 4, 4, '0', 'Prise de poste à 20h00', NULL),
 (20, 5, 4, '0', 'Ronde sur le quai', NULL),
 (21, 6, 4, '3', 'Alarme arrêtée sans visite', 'Le journal de la centrale donne 22h43, soit trois minutes après le signal.'),
 (22, 7, 4, '0', 'Appel des secours à 23h55', NULL),
 (23, 8, 2, '0', 'Retour sur place à 0h20', NULL),
 (24, 8, 5, '0', 'Attaque du feu à 0h07', NULL),
 (25, 9, 5, '0', 'Feu maîtrisé à 3h20', NULL);
INSERT INTO ELEMENT (ID_ELEMENT, ID_ETUDE, LIB_ELEMENT, COM_ELEMENT, COORD_ELEMENT, DEPLOIEMENT_ELEMENT)
 SELECT ID, 1, LIB, COM, COORD, 1 FROM PLAN_ETAPES;
INSERT INTO ETAPE (ID_ETAPE, ID_ETUDE, PRESENCE_HYPOTHESES_ETAPE, POS_X_ETAPE, POS_Y_ETAPE)
 SELECT ID, 1, COORD <> '0', COLONNE, LIGNE FROM PLAN_ETAPES;

INSERT INTO FLUXH (ID_FLUXH, LIB_FLUXH, AVEC_COND_FLUXH, EXP_COND_FLUXH, COM_FLUXH) VALUES
 (31, 'commande', 0, NULL, 'Bon de travaux signé le 12 novembre.'),
 (32, NULL, 0, NULL, NULL),
 (33, 'livraison', 0, NULL, NULL),
 (34, NULL, 0, NULL, NULL),
 (35, NULL, 0, NULL, NULL),
 (36, 'clés', 0, NULL, NULL),
 (37, 'chaleur', 0, NULL, 'Les deux sources de chaleur connues dans la halle ce jour-là.'),
 (38, 'fumée', 0, NULL, NULL),
 (39, 'propagation', 0, NULL, NULL),
 (40, 'consignes', 0, NULL, NULL),
 (41, NULL, 0, NULL, NULL),
 (42, NULL, 0, NULL, NULL),
 (43, 'remise en veille', 1, 'rien de visible', 'Le gardien réarme le détecteur depuis le poste de garde.'),
 (44, NULL, 0, NULL, NULL),
 (45, 'appel', 0, NULL, 'Le gardien appelle le 18, puis la responsable du dépôt.'),
 (46, NULL, 0, NULL, NULL),
 (47, 'plans', 0, NULL, NULL),
 (48, 'rapport', 0, NULL, NULL);

-- From, to; no step means the outside of the plan. Two links of one flow part or meet.
CREATE TEMP TABLE PLAN_LIENS (ID, FLUX, AMONT, AVAL);
INSERT INTO PLAN_LIENS VALUES
 (51, 31, NULL, 11), (52, 32, 11, 12), (53, 33, NULL, 13), (54, 34, 13, 14), (55, 35, 14, 15),
 (56, 36, 12, 15), (57, 37, 11, 16), (58, 37, 14, 16), (59, 38, 16, 17), (60, 39, 16, 18),
 (61, 40, 15, 19), (62, 41, 19, 20), (63, 42, 20, 21), (64, 43, 21, 17), (65, 44, 21, 22),
 (66, 45, 22, 24), (67, 45, 22, 23), (68, 46, 24, 25), (69, 47, 23, 25), (70, 48, 25, NULL);
INSERT INTO FLUXI (ID_FLUXI, ID_FLUXH, ID_ETUDE, ID_AMONT_ETAPE, ID_AVAL_ETAPE,
                   POS_AUTO_LIB_FLUXI, POS_AUTO_ANCR_FLUXI, TRACE_AUTO_FLUXI)
 SELECT ID, FLUX, 1, AMONT, AVAL, 1, 1, 1 FROM PLAN_LIENS;

INSERT INTO FLUXV (ID_FLUXV, ID_ETUDE, ID_AMONT_ETAPE, ID_AVAL_ETAPE, LIB_FLUXV, AVEC_COND_FLUXV,
                   POS_AUTO_LIB_FLUXV, POS_AUTO_ANCR_FLUXV) VALUES
 (81, 1, 17, 20, 'sirène', 0, 1, 1),
 (82, 1, 18, 22, 'lueur', 0, 1, 1);

-- The tree under the steps that were placed in it.
CREATE TEMP TABLE PLAN_ARBRE (ID, COORD, LIB, COM);
INSERT INTO PLAN_ARBRE VALUES
 (101, '1.1', 'Équipe partie dès 15h52', NULL),
 (102, '1.1.1', 'Badge de l''équipe sorti à 15h52', NULL),
 (103, '1.1.1.1', 'Badge parfois prêté aux livreurs', NULL),
 (104, '1.1.2', 'Fourgon absent de la vidéo à 16h05', NULL),
 (105, '2.1', 'Étincelle dans l''isolant', 'Un feu peut couver plusieurs heures dans ce type d''isolant.'),
 (106, '2.1.1', 'Foyer à l''aplomb de la soudure', NULL),
 (107, '2.1.1.1', 'Toit effondré, traces déplacées', NULL),
 (108, '2.1.2', 'Aucune surveillance après la soudure', NULL),
 (109, '2.2', 'Surchauffe d''un chargeur', NULL),
 (110, '2.2.1', 'Chargeur 3 réparé en septembre', NULL),
 (111, '2.2.1.1', 'Local de charge resté intact', NULL),
 (112, '2.3', 'Mise à feu volontaire', NULL),
 (113, '2.3.1', 'Camionnette vue sur le quai à 23h30', NULL),
 (114, '2.3.1.1', 'Livreur du café identifié', 'Entendu le 17 novembre ; ses bons de livraison concordent.'),
 (115, '3.1', 'Habitude des fausses alarmes', NULL),
 (116, '3.1.1', 'Onze défauts du détecteur 7 en octobre', NULL),
 (117, '3.2', 'Consigne de nuit incomplète', NULL),
 (118, '3.2.1', 'Aucune visite demandée après une alarme', NULL),
 (119, '3.2.1.1', 'Gardien formé en mars à la visite', NULL),
 (120, '4.1', 'Porte coupe-feu restée ouverte', NULL),
 (121, '4.1.1', 'Cale de bois trouvée dans le rail', NULL),
 (122, '4.1.1.1', 'La cale peut venir d''une palette', NULL);
INSERT INTO ELEMENT (ID_ELEMENT, ID_ETUDE, LIB_ELEMENT, COM_ELEMENT, COORD_ELEMENT, DEPLOIEMENT_ELEMENT)
 SELECT ID, 1, LIB, COM, COORD, 1 FROM PLAN_ARBRE;

-- 1 valid, 2 in part, 3 not.
CREATE TEMP TABLE JUGEMENT (COORD, VALEUR, JUSTIFICATION);
INSERT INTO JUGEMENT VALUES
 ('1', 3, 'L''heure donnée par le chef d''équipe est contredite par le relevé des badges et par la vidéo.'),
 ('1.1', 1, 'Le relevé des badges et la vidéo du quai concordent.'),
 ('2', 1, 'L''expertise situe le foyer dans l''isolant, côté nord, plusieurs heures avant l''embrasement.'),
 ('2.1', 1, 'Seule source de chaleur au-dessus du foyer. Le permis de feu imposait deux heures de surveillance.'),
 ('2.2', 3, 'Le local de charge est le seul endroit de la halle que le feu n''a pas atteint.'),
 ('2.3', 3, 'Aucune trace d''effraction ni de produit inflammable. Le conducteur de la camionnette est hors de cause.'),
 ('3', 1, 'Le gardien le reconnaît, et le journal de la centrale le confirme.'),
 ('3.1', 1, 'Le gardien et la responsable du dépôt en parlent dans les mêmes termes.'),
 ('3.2', 2, 'La consigne écrite est muette, mais le gardien connaissait la conduite à tenir.'),
 ('4', 2, 'L''heure est sûre. Le rôle de la porte reste à préciser.'),
 ('4.1', 2, 'La position de la cale le suggère. Aucun témoin n''a vu la porte après 18h40.');

UPDATE ELEMENT AS E SET ID_SUIVANT_ELEMENT = (
  SELECT ID_ELEMENT FROM ELEMENT
  WHERE COORD_ELEMENT = rtrim(E.COORD_ELEMENT, '0123456789') ||
        (substr(E.COORD_ELEMENT, length(rtrim(E.COORD_ELEMENT, '0123456789')) + 1) + 1))
 WHERE COORD_ELEMENT <> '0';

CREATE TEMP VIEW NOEUD AS
 SELECT E.ID_ELEMENT AS ID, P.ID_ELEMENT AS PERE,
        length(E.COORD_ELEMENT) - length(replace(E.COORD_ELEMENT, '.', '')) AS NIVEAU,
        coalesce(VALEUR, 0) AS VALEUR, JUSTIFICATION
 FROM ELEMENT E
 LEFT JOIN ELEMENT P ON P.COORD_ELEMENT = rtrim(rtrim(E.COORD_ELEMENT, '0123456789'), '.')
 LEFT JOIN JUGEMENT ON COORD = E.COORD_ELEMENT;
UPDATE ETAPE SET (JUGEMENT_ETAPE, JUSTIFICATION_ETAPE) =
 (SELECT VALEUR, JUSTIFICATION FROM NOEUD WHERE ID = ID_ETAPE);
INSERT INTO HYPOTHESE SELECT ID, PERE, VALEUR, JUSTIFICATION FROM NOEUD WHERE NIVEAU = 1;
INSERT INTO ARGUMENT SELECT ID, PERE FROM NOEUD WHERE NIVEAU = 2;
INSERT INTO CONTRE SELECT ID, PERE FROM NOEUD WHERE NIVEAU = 3;

INSERT INTO TEMOIN (ID_TEMOIN, LIB_TEMOIN, ADRESSE_TEMOIN, TEL_1_TEMOIN, TEL_2_TEMOIN, EMAIL_TEMOIN, COM_TEMOIN) VALUES
 (131, 'Claire Aubin', '8, rue des Écluses, Port-Brévan', '02 61 91 04 12', '06 39 98 21 40', 'c.aubin@marescot.example',
  'Responsable du dépôt depuis 2019. Entendue le 15 et le 20 novembre.'),
 (132, 'Inès Carpentier', 'Centre de secours, Port-Brévan', '02 61 91 18 00', NULL, NULL,
  'Lieutenante, première sur les lieux avec le fourgon 2.'),
 (133, 'Jeanne Kerloc''h', '3, quai aux Grains, Port-Brévan', '02 61 91 07 65', NULL, NULL,
  'Habite en face de la halle B. Ne dormait pas cette nuit-là.'),
 (134, 'Yannick Lemaire', 'Zone des Salines, Port-Brévan', '06 39 98 55 03', NULL, 'contact@lemaire.example',
  'Chef d''équipe des couvreurs. Demande à être réentendu.'),
 (135, 'Paul Renaud', '21, impasse du Phare, Port-Brévan', '06 39 98 70 16', NULL, NULL,
  'Gardien de nuit, seul sur le site de 20h00 à 6h00.');

INSERT INTO PIECE (ID_PIECE, LIB_PIECE, DOSSIER_PIECE, LOCALISATION_PIECE, COM_PIECE) VALUES
 (141, 'Cale de bois de la porte coupe-feu', 'Constatations', 'Scellés, armoire 2', 'Sapin, 22 cm, une face brûlée.'),
 (142, 'Consignes du poste de garde', 'Documents remis', 'Bureau 14', NULL),
 (143, 'Journal de la centrale d''alarme', 'Documents remis', 'Bureau 14', 'Extrait du 14 novembre, joint à cette pièce.'),
 (144, 'Permis de feu n° 118', 'Documents remis', 'Bureau 14', 'Signé par la responsable du dépôt et par le chef d''équipe.'),
 (145, 'Rapport d''expertise incendie', 'Expertises', 'Bureau 14', NULL),
 (146, 'Relevé du portillon à badges', 'Documents remis', 'Bureau 14', NULL),
 (147, 'Vidéo de la caméra du quai', 'Constatations', 'Scellés, armoire 1', 'De 15h00 à minuit, une image par seconde.');

INSERT INTO FICHIER (ID_FICHIER, NOM_FICHIER, LOCALISATION_FICHIER, LOCALISATION_RELATIVE_FICHIER) VALUES
 (151, 'Journal de la centrale.txt', NULL, 1);
INSERT INTO R_PIECE_FICHIER (ID_PIECE, ID_FICHIER) VALUES (143, 151);

-- Proofs. Several testimonies of one witness on one element follow one another in a chain, and so
-- do the characteristics of an exhibit.
INSERT INTO TEMOIGNAGE (ID_TEMOIGNAGE, LIB_TEMOIGNAGE, COM_TEMOIGNAGE, ID_SUIVANT_TEMOIGNAGE) VALUES
 (161, 'Dit être parti à 16h45', 'Entendu le 16 novembre.', 162),
 (162, 'Dit avoir surveillé la soudure une heure', NULL, NULL),
 (163, 'N''a vu personne sur le toit à 16h00', NULL, NULL),
 (164, 'Foyer principal sous le chéneau nord', 'Constaté avec la caméra thermique, à 0h15.', NULL),
 (165, 'A arrêté la sirène depuis le poste', '« Le détecteur 7 sonne pour un rien. »', 166),
 (166, 'N''est pas entré dans la halle', NULL, NULL),
 (167, 'Avait demandé le remplacement du détecteur', 'Devis du 3 novembre, sans suite.', NULL),
 (168, 'A vu partir une camionnette blanche', 'Vers 23h30, sans pouvoir lire la plaque.', NULL),
 (169, 'A vu les flammes avant minuit', NULL, NULL);
INSERT INTO R_ELEMENT_TEMOIN (ID_ELEMENT, ID_TEMOIN, ID_TEMOIGNAGE) VALUES
 (12, 134, 161), (12, 134, 162), (12, 131, 163), (106, 132, 164), (21, 135, 165), (21, 135, 166),
 (115, 131, 167), (115, 135, NULL), (113, 133, 168), (18, 133, 169);

INSERT INTO CARACTERISTIQUE (ID_CARACTERISTIQUE, LIB_CARACTERISTIQUE, COM_CARACTERISTIQUE, ID_SUIVANT_CARACTERISTIQUE) VALUES
 (171, 'Sortie de l''équipe enregistrée à 15h52', NULL, 172),
 (172, 'Aucune nouvelle entrée ce jour-là', NULL, NULL),
 (173, 'Place du fourgon vide à 16h05', NULL, NULL),
 (174, 'Surveillance de deux heures exigée', NULL, 175),
 (175, 'Case « fin de surveillance » non signée', NULL, NULL),
 (176, 'Isolant carbonisé sur six mètres', 'Pages 14 à 17.', NULL),
 (177, 'Signal à 22h40, arrêt à 22h43', NULL, NULL),
 (178, 'Onze défauts entre le 2 et le 30 octobre', NULL, NULL),
 (179, 'Aucune consigne après une alarme', NULL, NULL),
 (180, 'Face brûlée tournée vers le rail', NULL, NULL);
INSERT INTO R_ELEMENT_PIECE (ID_ELEMENT, ID_PIECE, ID_TEMOIN, ID_CARACTERISTIQUE) VALUES
 (12, 144, 134, NULL),
 (102, 146, NULL, 171), (102, 146, NULL, 172), (104, 147, NULL, 173),
 (108, 144, NULL, 174), (108, 144, NULL, 175), (106, 145, NULL, 176),
 (21, 143, NULL, 177), (116, 143, NULL, 178), (118, 142, NULL, 179), (121, 141, NULL, 180);

-- A report of the case's own. The program puts the chosen witnesses in the place of Liste_Temoins.
CREATE VIEW "Ce que dit chaque témoin" AS
 SELECT LIB_TEMOIN AS "Témoin", LIB_ETUDE AS "Étude", LIB_ELEMENT AS "Au sujet de",
  LIB_TEMOIGNAGE AS "Témoignage"
 FROM TEMOIN
 JOIN R_ELEMENT_TEMOIN USING (ID_TEMOIN)
 JOIN ELEMENT USING (ID_ELEMENT)
 JOIN ETUDE USING (ID_ETUDE)
 JOIN TEMOIGNAGE USING (ID_TEMOIGNAGE)
 WHERE Liste_Temoins
 ORDER BY LIB_TEMOIN, LIB_ETUDE, COORD_ELEMENT, ID_TEMOIGNAGE;

INSERT INTO IDENTIFIANT (ID, ID_FAMILLE)
 SELECT ID_ARGUMENT, 1 FROM ARGUMENT UNION ALL
 SELECT ID_CARACTERISTIQUE, 2 FROM CARACTERISTIQUE UNION ALL
 SELECT ID_CONTRE, 3 FROM CONTRE UNION ALL
 SELECT ID_ETAPE, 5 FROM ETAPE UNION ALL
 SELECT ID_ETUDE, 6 FROM ETUDE UNION ALL
 SELECT ID_FICHIER, 7 FROM FICHIER UNION ALL
 SELECT ID_FLUXH, 8 FROM FLUXH UNION ALL
 SELECT ID_FLUXI, 9 FROM FLUXI UNION ALL
 SELECT ID_FLUXV, 10 FROM FLUXV UNION ALL
 SELECT ID_HYPOTHESE, 11 FROM HYPOTHESE UNION ALL
 SELECT ID_PIECE, 12 FROM PIECE UNION ALL
 SELECT ID_TEMOIGNAGE, 13 FROM TEMOIGNAGE UNION ALL
 SELECT ID_TEMOIN, 14 FROM TEMOIN UNION ALL
 SELECT ID_ACTEUR, 15 FROM ACTEUR;
